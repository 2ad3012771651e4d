/** Reports a query to the listener when the user pauses typing, or immediately on submit. */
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
    /** Replaces the listener. */
    listen: (listener: typeof report) => {
      report = listener
    },
    change,
    /** Reports a pending query immediately. Does nothing if the query has been reported already. */
    submit,
    clear,
    cancel,
  }
}
