export {
  BackendError,
  isAccountDeleted,
  isNetworkError,
  isUniqueViolation,
  isOutcomeUnknown,
  isRejected,
  isNotSent,
  writeAndVerify,
} from './backend-error'
export { rpc, publicQuery, query, queryAs } from './postgrest'
export { invokeFunction } from './functions'
export { initializeSupabase } from './session'
export { queryClient } from './query-client'
