export {
  BackendError,
  isAccountGone,
  isConnectionLost,
  isDuplicate,
  isOutcomeOpen,
  isRefused,
  isUnsent,
  writeOrFind,
} from './backend-error'
export { callProcedure, publicQuery, query, queryAs } from './calls'
export { invokeFunction } from './functions'
export { initializeSupabase } from './session'
export { queryClient } from './query-client'
