/**
 * The closed sets of states, kinds and outcomes that the application decides by. Where one is stored or sent, its
 * text is the value itself. Sets that the backend sends stand with the records that carry them.
 */

// Portals and pages
export type PortalType = 'vote' | 'goongHap' | 'pic' | 'community' | 'novel'
export type TopRightType = 'none' | 'common' | 'community' | 'board' | 'postView'

// What screens are made of
export type SnackType = 'success' | 'error' | 'warning' | 'info'
export type QuorviActionVariant = 'primary' | 'secondary'

// Votes
export type VoteStatus = 'active' | 'upcoming' | 'end' | 'activeAndUpcoming' | 'debug'
export type VotePortal = 'vote' | 'pic'
export type VoteCardStatus = 'upcoming' | 'ongoing' | 'ended'

// Purchases and rewards
export type PurchaseFailureClass = 'processing' | 'permanentRejection' | 'unknown'
export type PurchaseAnalyticsSource = 'storeCallback'
export type PurchaseSweepTrigger = 'coldStart' | 'resume' | 'manual'
export type PurchaseSweepOutcome = 'completed' | 'concurrent' | 'throttled' | 'notSignedIn' | 'aborted' | 'failed'
export type PendingIntakeSource = 'storeSurface' | 'headless'
export type HandOffOutcome = 'handedOff' | 'deferredByConsumer' | 'deferredWithoutConsumer'
export type PurchaseDenyType = 'cooldown'
export type PurchaseTimeoutNotice = 'paymentAccepted' | 'paymentUnconfirmed' | 'suppressed'
export type PurchaseErrorAction =
  | 'showMappedError'
  | 'showPendingMessage'
  | 'showCooldownMessage'
  | 'duplicateWithCooldown'
export type PurchaseErrorType =
  | 'purchaseCancelled'
  | 'purchaseFailed'
  | 'purchaseInProgress'
  | 'previousTransactionPending'
  | 'processing'
  | 'productNotFound'
  | 'receiptVerificationFailed'
  | 'userNotAuthenticated'
  | 'networkError'
  | 'serverError'
  | 'timeout'
export type PendingAdRewardLocalState = 'pendingDisplay' | 'ackPending'

// Community, readings and pictures
export type ArtistSearchScope = 'kpopOnly' | 'musicalOnly' | 'kpopAndMusical'
export type PostListType = 'board' | 'artist'
export type ReportType = 'post' | 'comment'
export type OpenGoonghapResult = 'success' | 'alreadyPaid' | 'insufficientBalance' | 'error'
export type ViewMode = 'loading' | 'ready' | 'timer' | 'saving'
export type ViewType = 'camera' | 'image'

// Notifications and analytics
export type NotificationsPageMode = 'standalone' | 'embedded'
export type PushPermissionStatus = 'granted' | 'denied'
export type BadgeUpdateAction = 'update' | 'remove'
export type PurchaseOutboxResult = 'ready' | 'deferred' | 'failed'
export type PurchaseCurrencyError = 'catalogUnavailable' | 'productMissing' | 'invalidIso4217' | 'resolverTimeout'
