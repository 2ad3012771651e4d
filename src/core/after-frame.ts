/** Runs a function once the next frame has been painted. */
export const afterFrame = (run: () => void): void => {
  requestAnimationFrame(() => setTimeout(run))
}
