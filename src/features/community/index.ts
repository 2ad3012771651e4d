export { communityStateInfoProvider } from './community-state'
