// Every icon of the product under the name of what it stands for. This file only passes them on, so that each is bundled
// where it is used and the first screen carries none of the others.

// Going and opening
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

// Doing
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

// Telling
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

// Writing a post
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
