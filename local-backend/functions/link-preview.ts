import { refuse, type EdgeFunction } from '../server/edge-function'

/** The pages that this machine knows; it cannot reach the others. */
const pages: Readonly<Record<string, { title: string; description: string; image: string }>> = {
  'https://tickets.example/dawn-garden': {
    title: '새벽정원 겨울 투어 예매',
    description: '서울 사흘, 부산 이틀. 앞줄은 추첨으로 나눠요.',
    image: 'banner/6.svg',
  },
  'https://quorvi.example/': {
    title: 'Quorvi',
    description: '투표하고, 이야기하고, 더 가까이.',
    image: 'banner/4.svg',
  },
}

/** What a page says of itself. Anybody may ask, with the application's own key. */
export const handle: EdgeFunction = async ({ body, baseUrl }) => {
  const { url } = body
  const address = typeof url === 'string' && URL.canParse(url) ? new URL(url) : undefined
  if (!address || !/^https?:$/.test(address.protocol)) return refuse(400, 'This is no web address')
  const page = Object.hasOwn(pages, address.href) ? pages[address.href]! : undefined
  if (!page) return refuse(502, 'The page cannot be read')
  const preview = { ...page, image: `${baseUrl}/cdn/${page.image}` }
  return Response.json(preview, { headers: { 'content-type': 'application/json; charset=utf-8' } })
}
