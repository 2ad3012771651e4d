export { BackendError, type BackendErrorKind } from './backend-error'
export { callProcedure, invokeFunction, publicQuery, query, type FunctionOptions } from './calls'
export { initializeSupabase } from './session'
export { queryClient } from './query-client'
