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

const popupCarousel = overlay<{ popups: readonly Popup[] }>('PopupCarousel', () =>
  import('./PopupCarousel').then((module) => module.PopupCarousel),
)

const isForThisPhone = ({ platform: wanted }: Popup) =>
  !wanted || wanted === 'all' || wanted === (platform() === 'ios' ? 'ios' : 'android')

/** One without words and picture in the reader's language would be an empty card. */
const saysSomething = ({ title, content, image }: Popup) =>
  [title, content, image].some((map) => getLocaleTextFromJson(map))

/** What the operators want everybody to see now. */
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
  return parseRows(rows, Popup.fromJson).filter((popup) => isForThisPhone(popup) && saysSomething(popup))
}

const markOf = ({ id }: Popup) => `hide_popup_until_${id}`
const milliseconds = () => toDate(now()).getTime()

export const hideFor7Days = (popup: Popup): Promise<void> =>
  globalStorage.saveData(markOf(popup), String(milliseconds() + WEEK))

const isPopupHidden = async (popup: Popup): Promise<boolean> =>
  milliseconds() < Number(await globalStorage.loadData(markOf(popup), '0'))

export async function activePopups(): Promise<readonly Popup[]> {
  const popups = await fetchActivePopups()
  const hidden = await Promise.all(popups.map(isPopupHidden))
  return popups.filter((_, index) => !hidden[index])
}

let isAsked = false

/** Once a run, over the page alone: it waits for dialogs to be gone. */
export async function showPopups(): Promise<void> {
  if (isAsked) return
  isAsked = true
  const popups = await activePopups()
  if (popups.length === 0 || !(await popupCarousel.preload())) return
  await whenNoOverlay()
  await show(popupCarousel({ popups }))
}
