/** Whether a picker is open. A phone may take a second to show it, and the user may tap again. */
let isOpen = false

/**
 * Lets the user pick files of a type such as "image/*". Resolves to an empty list if the user cancels, or if a picker is
 * already open.
 */
export const pickFiles = (accept: string, { several = false } = {}): Promise<readonly File[]> =>
  new Promise((resolve) => {
    if (isOpen) return resolve([])
    isOpen = true
    // On phones the web view opens the native picker, which also asks for the permission.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    const finish = () => {
      isOpen = false
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Web views before Chrome 113 have no `cancel` event.
    window.addEventListener('focus', () => (isOpen = false), { once: true })
    // Part of the document, because an iPhone may discard a detached element while the picker is open.
    input.hidden = true
    document.body.append(input)
    input.click()
  })
