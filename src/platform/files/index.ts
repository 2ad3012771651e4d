/** Lets the person choose files of these kinds, such as "image/*"; none when they change their mind. */
export const pickFiles = (accept: string, { several = false } = {}): Promise<readonly File[]> =>
  new Promise((resolve) => {
    // The web view opens the phone's own picker for it, which also asks for the permission that it needs.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    const finish = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // An iPhone may forget what stands nowhere while the person is still choosing.
    input.hidden = true
    document.body.append(input)
    input.click()
  })
