export { TopRightNotifications } from './TopRightNotifications'
