// Shared icons, named after their meaning. This file only re-exports them, so that each chunk of the build contains no other
// icons than it uses.

// Navigation
export {
  ArrowLeft as BackIcon,
  ArrowRight as ForwardIcon,
  ChevronLeft as ArrowLeftIcon,
  ChevronRight as ArrowRightIcon,
  ChevronDown as ArrowDownIcon,
  ChevronsRight as DoubleArrowRightIcon,
  Ellipsis as MoreIcon,
  Globe as GlobalIcon,
  Settings as SettingIcon,
} from 'lucide-react'

// Actions
export {
  Search as SearchIcon,
  X as CancelIcon,
  Check as CheckIcon,
  Plus as PlusIcon,
  CirclePlus as AddIcon,
  RotateCw as ResetIcon,
  Pencil as PencilIcon,
  Copy as CopyIcon,
  Camera as CameraIcon,
  SwitchCamera as SwitchCameraIcon,
  Zap as FlashIcon,
  ZapOff as FlashOffIcon,
  Send as SendIcon,
  Download as SaveIcon,
  Share as ShareIcon,
  CornerDownRight as ReplyIcon,
  Heart as HeartIcon,
  Star as StarIcon,
  Bookmark as ScrapIcon,
} from 'lucide-react'

// Status and content
export {
  Bell as BellIcon,
  Calendar as CalendarIcon,
  Clock as TimeIcon,
  Info as InfoIcon,
  CircleAlert as ErrorIcon,
  CircleCheck as SuccessIcon,
  TriangleAlert as WarningIcon,
  UserRound as PersonIcon,
  UsersRound as PeopleIcon,
  Vote as VoteIcon,
  Trophy as TrophyIcon,
  Inbox as NothingYetIcon,
  SearchX as NothingFoundIcon,
} from 'lucide-react'

// Post editor
export {
  Paperclip as AttachmentIcon,
  Images as MediaIcon,
  Clapperboard as VideoIcon,
  Link as LinkIcon,
  Bold as BoldIcon,
  Italic as ItalicIcon,
  Underline as UnderlineIcon,
  Undo2 as UndoIcon,
  Redo2 as RedoIcon,
} from 'lucide-react'

export {
  PlayFillIcon,
  SendFillIcon,
  HeartFillIcon,
  StarFillIcon,
  ScrapFillIcon,
  BoostIcon,
  CancelFillIcon,
  bottomIcons,
} from './drawn-icons'
