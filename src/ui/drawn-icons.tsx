import {
  Bookmark,
  Heart,
  House,
  Images,
  MessagesSquare,
  Play,
  Send,
  ShoppingBag,
  SquarePlay,
  Star,
  UserRound,
  Vote,
  Zap,
  type LucideIcon,
  type LucideProps,
} from 'lucide-react'

const filled = (Icon: LucideIcon) =>
  function FilledIcon(props: LucideProps) {
    return <Icon fill="currentColor" {...props} />
  }

export const PlayFillIcon = /* @__PURE__ */ filled(Play)
export const SendFillIcon = /* @__PURE__ */ filled(Send)
export const HeartFillIcon = /* @__PURE__ */ filled(Heart)
export const StarFillIcon = /* @__PURE__ */ filled(Star)
export const ScrapFillIcon = /* @__PURE__ */ filled(Bookmark)
export const BoostIcon = /* @__PURE__ */ filled(Zap)

/** Lucide's `CircleX` cannot be filled: its cross and its disc have the same colour. */
export const CancelFillIcon = ({ className }: { className?: string }) => (
  <svg viewBox="0 0 24 24" aria-hidden className={className}>
    <circle cx="12" cy="12" r="10" fill="currentColor" />
    <path d="m9 9 6 6m0-6-6 6" stroke="#fff" strokeWidth="2" strokeLinecap="round" />
  </svg>
)

/** By tab of the bottom bar. */
export const bottomIcons = {
  home: House,
  vote: Vote,
  media: SquarePlay,
  store: ShoppingBag,
  gallery: Images,
  board: MessagesSquare,
  my: UserRound,
} as const satisfies Record<string, LucideIcon>
