import { handleDeepLink } from '#/navigation'

/** On the web what follows "#" in the address is a link into the application: "#vote/detail/3". It counts once. */
export function followOpenedLink(): void {
  const link = location.hash.slice(1)
  if (!link) return
  history.replaceState(history.state, '', location.pathname + location.search)
  handleDeepLink(link)
}
