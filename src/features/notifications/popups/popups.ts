/*
 * Chooses the popups to show and opens the carousel with them. The backend filters by time and
 * deletion, then this phone filters by platform, content and the popups that the user has hidden.
 * Hiding stores an end time for each popup under its id in the global storage, so it applies to
 * the phone and not to an account.
 */
import { publicQuery } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverTimestamp } from '#/backend/server-clock'
import { now, toDate } from '#/core/date-time'
import { getLocaleTextFromJson } from '#/l10n'
import { Popup } from '#/models/popup'
import { overlay, show, whenNoOverlay } from '#/navigation'
import { globalStorage } from '#/platform/preferences'
import { platform } from '#/platform/runtime'

const WEEK = 7 * 24 * 60 * 60 * 1000

/**
 * Imported on demand, so the carousel's code is not loaded when there is nothing to show.
 */
const popupCarousel = overlay<{ popups: readonly Popup[] }>('PopupCarousel', () =>
  import('./PopupCarousel').then((module) => module.PopupCarousel),
)

/**
 * A popup without a platform is for all phones. Whatever is not iOS counts as Android here.
 */
const isForThisPhone = ({ platform: wanted }: Popup) =>
  !wanted || wanted === 'all' || wanted === (platform() === 'ios' ? 'ios' : 'android')

/** Without a text or an image for the user's language the card would be empty. */
const hasContent = ({ title, content, image }: Popup) =>
  [title, content, image].some((map) => getLocaleTextFromJson(map))

async function fetchActivePopups(): Promise<readonly Popup[]> {
  const time = serverTimestamp()
  const rows = await publicQuery((db) =>
    db
      .from('popup')
      .select('*')
      .lte('start_at', time)
      .or(`stop_at.is.null,stop_at.gte.${time}`)
      .is('deleted_at', null)
      .order('start_at'),
  )
  return parseRows(rows, Popup.fromJson).filter((popup) => isForThisPhone(popup) && hasContent(popup))
}

const storageKey = ({ id }: Popup) => `hide_popup_until_${id}`
const milliseconds = () => toDate(now()).getTime()

export const hideFor7Days = (popup: Popup): Promise<void> =>
  globalStorage.saveData(storageKey(popup), String(milliseconds() + WEEK))

/**
 * Without a stored time the comparison is with 0, so the popup is visible. A value that is not a
 * number compares as false and leaves it visible too.
 */
const isPopupHidden = async (popup: Popup): Promise<boolean> =>
  milliseconds() < Number(await globalStorage.loadData(storageKey(popup), '0'))

export async function activePopups(): Promise<readonly Popup[]> {
  const popups = await fetchActivePopups()
  // Promise.all keeps the order, so hidden[index] belongs to popups[index].
  const hidden = await Promise.all(popups.map(isPopupHidden))
  return popups.filter((_, index) => !hidden[index])
}

let wasCalled = false

/** Only works once per start of the app. Waits until no overlay is open. */
export async function showPopups(): Promise<void> {
  if (wasCalled) return
  // Set before the first await, so that a second call during the fetch returns at once.
  wasCalled = true
  const popups = await activePopups()
  // The carousel is loaded before the wait below, so it can appear as soon as no overlay is open.
  if (popups.length === 0 || !(await popupCarousel.preload())) return
  await whenNoOverlay()
  await show(popupCarousel({ popups }))
}
