const listeners = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

/** One beat for every countdown, so that all of them are drawn at once. Answers how to stop listening. */
export function everySecond(listener: () => void): () => void {
  listeners.add(listener)
  timer ??= setInterval(() => listeners.forEach((tell) => tell()), 1000)
  return () => {
    listeners.delete(listener)
    if (listeners.size > 0) return
    clearInterval(timer)
    timer = undefined
  }
}
