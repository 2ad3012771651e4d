/** Lets the person choose files of these kinds, such as "image/*"; none when they change their mind. */
export const pickFiles = (accept: string, { several = false } = {}): Promise<readonly File[]> =>
  new Promise((resolve) => {
    // The web view opens the phone's own picker for it, which also asks for the permission that it needs.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  })
