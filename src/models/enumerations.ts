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

// Community, readings and pictures
export type ArtistSearchScope = 'kpopOnly' | 'musicalOnly' | 'kpopAndMusical'
export type OpenGoonghapResult = 'success' | 'alreadyPaid' | 'insufficientBalance' | 'error'

// Reports of purchases
export type PurchaseOutboxResult = 'ready' | 'deferred' | 'failed'
export type PurchaseCurrencyError = 'catalogUnavailable' | 'productMissing' | 'invalidIso4217' | 'resolverTimeout'
