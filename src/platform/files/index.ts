/** Lets the user pick files of a type such as "image/*". Resolves to an empty list if the user cancels. */
export const pickFiles = (accept: string, { several = false } = {}): Promise<readonly File[]> =>
  new Promise((resolve) => {
    // On phones the web view opens the native picker, which also asks for the permission.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    const finish = () => {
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
