export { describeException } from './exception'
export { isWorthSending } from './noise'
