/** Reports what was typed once the typing pauses, or at once when the person asks for it. */
export function searchDebounce() {
  let report: (query: string) => void = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  let pending: string | undefined

  const cancel = () => {
    clearTimeout(timer)
    pending = undefined
  }
  const submit = () => {
    const query = pending
    cancel()
    if (query !== undefined) report(query)
  }
  const change = (query: string, pause: number) => {
    cancel()
    pending = query
    timer = setTimeout(submit, pause)
  }
  const clear = () => {
    cancel()
    report('')
  }
  return {
    /** Who hears of the queries; the last one to ask does. */
    listen: (listener: typeof report) => {
      report = listener
    },
    change,
    /** Reports what still waits; what has been reported is not reported again. */
    submit,
    clear,
    cancel,
  }
}
