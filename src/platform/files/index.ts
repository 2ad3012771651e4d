/** In milliseconds. A phone may take this long to show a picker, and the user may tap again. */
const TIME_TO_OPEN = 2_000
let openedAt = -Infinity

/**
 * Lets the user pick files of a type such as "image/*". Resolves to an empty list if the user cancels, or if a picker is
 * already opening.
 */
export const pickFiles = (accept: string, { several = false } = {}): Promise<readonly File[]> =>
  new Promise((resolve) => {
    if (performance.now() - openedAt < TIME_TO_OPEN) return resolve([])
    openedAt = performance.now()
    // On phones the web view opens the native picker, which also asks for the permission.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    const finish = () => {
      openedAt = -Infinity
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Part of the document, because an iPhone may discard a detached element while the picker is open.
    input.hidden = true
    document.body.append(input)
    input.click()
  })
