import { text } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

const { read, change } = storedList('seen_candy', text)

/** The store lists no purchase so long after it was used up that more have come since. */
const MAX_RECEIPTS = 20

/** Whether the buyer has seen what this receipt has brought, also in an earlier run of the application. */
export const isReceiptShown = async (receipt: string): Promise<boolean> => (await read()).includes(receipt)

export const markReceiptShown = (receipt: string) => change((receipts) => [...receipts, receipt].slice(-MAX_RECEIPTS))
