import {
  ArrowLeft,
  ArrowRight,
  Bell,
  Bold,
  Bookmark,
  Calendar,
  Camera,
  Check,
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  ChevronsRight,
  CircleAlert,
  CircleCheck,
  CirclePlus,
  Copy,
  Clapperboard,
  Clock,
  CornerDownRight,
  Download,
  Ellipsis,
  Globe,
  Heart,
  House,
  Images,
  Inbox,
  Info,
  Italic,
  Link,
  MessagesSquare,
  Paperclip,
  Pencil,
  Play,
  Plus,
  Redo2,
  RotateCw,
  Search,
  SearchX,
  Send,
  Settings,
  Share,
  ShoppingBag,
  SquarePlay,
  Star,
  SwitchCamera,
  TriangleAlert,
  Trophy,
  Underline,
  Undo2,
  UserRound,
  UsersRound,
  Vote,
  WifiOff,
  X,
  Zap,
  ZapOff,
  type LucideIcon,
  type LucideProps,
} from 'lucide-react'

// Every icon of the product under the name of what it stands for; each is bundled only where it is used.

const filled = (Icon: LucideIcon) =>
  function FilledIcon(props: LucideProps) {
    return <Icon fill="currentColor" {...props} />
  }

// Going and opening
export const BackIcon = ArrowLeft
export const ForwardIcon = ArrowRight
export const ArrowLeftIcon = ChevronLeft
export const ArrowRightIcon = ChevronRight
export const ArrowDownIcon = ChevronDown
export const DoubleArrowRightIcon = ChevronsRight
export const PlayFillIcon = /* @__PURE__ */ filled(Play)
export const MoreIcon = Ellipsis
export const GlobalIcon = Globe
export const SettingIcon = Settings

// Doing
export const SearchIcon = Search
export const CancelIcon = X
export const CheckIcon = Check
export const PlusIcon = Plus
export const AddIcon = CirclePlus
export const ResetIcon = RotateCw
export const PencilIcon = Pencil
export const CopyIcon = Copy
export const CameraIcon = Camera
export const SwitchCameraIcon = SwitchCamera
export const FlashIcon = Zap
export const FlashOffIcon = ZapOff
export const SendIcon = Send
export const SendFillIcon = /* @__PURE__ */ filled(Send)
export const SaveIcon = Download
export const ShareIcon = Share
export const ReplyIcon = CornerDownRight
export const HeartIcon = Heart
export const HeartFillIcon = /* @__PURE__ */ filled(Heart)
export const StarIcon = Star
export const StarFillIcon = /* @__PURE__ */ filled(Star)
export const ScrapIcon = Bookmark
export const ScrapFillIcon = /* @__PURE__ */ filled(Bookmark)

// Telling
export const BellIcon = Bell
export const CalendarIcon = Calendar
export const TimeIcon = Clock
export const InfoIcon = Info
export const ErrorIcon = CircleAlert
export const SuccessIcon = CircleCheck
export const WarningIcon = TriangleAlert
export const NoNetworkIcon = WifiOff
export const PersonIcon = UserRound
export const PeopleIcon = UsersRound
export const VoteIcon = Vote
export const TrophyIcon = Trophy
export const NothingYetIcon = Inbox
export const NothingFoundIcon = SearchX
export const BoostIcon = /* @__PURE__ */ filled(Zap)

// Writing a post
export const AttachmentIcon = Paperclip
export const MediaIcon = Images
export const VideoIcon = Clapperboard
export const LinkIcon = Link
export const BoldIcon = Bold
export const ItalicIcon = Italic
export const UnderlineIcon = Underline
export const UndoIcon = Undo2
export const RedoIcon = Redo2

/** A cross cut out of a full disc, which strokes alone cannot draw. */
export const CancelFillIcon = ({ className }: { className?: string }) => (
  <svg viewBox="0 0 24 24" aria-hidden className={className}>
    <circle cx="12" cy="12" r="10" fill="currentColor" />
    <path d="m9 9 6 6m0-6-6 6" stroke="#fff" strokeWidth="2" strokeLinecap="round" />
  </svg>
)

/** The tabs of the bottom bar. */
export const bottomIcons = {
  home: House,
  vote: Vote,
  media: SquarePlay,
  store: ShoppingBag,
  gallery: Images,
  board: MessagesSquare,
  my: UserRound,
} as const satisfies Record<string, LucideIcon>
