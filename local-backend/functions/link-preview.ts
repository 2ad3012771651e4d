import { errorResponse, type EdgeFunction } from '../server/edge-function'

/** The only pages with a preview: the local backend makes no requests to the internet. */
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

/** Returns title, description and image of a web page. Needs no sign-in. */
export const handle: EdgeFunction = async ({ body, baseUrl }) => {
  const { url } = body
  const parsed = typeof url === 'string' && URL.canParse(url) ? new URL(url) : undefined
  if (!parsed || !/^https?:$/.test(parsed.protocol)) return errorResponse(400, 'url must be an HTTP URL')
  const page = Object.hasOwn(pages, parsed.href) ? pages[parsed.href]! : undefined
  if (!page) return errorResponse(502, 'The page cannot be fetched')
  const preview = { ...page, image: `${baseUrl}/cdn/${page.image}` }
  return Response.json(preview, { headers: { 'content-type': 'application/json; charset=utf-8' } })
}
