export { OpenVoteList } from './lists/OpenVoteList'
