import type { JsonValue } from '#/core/json'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

/**
 * An image that was uploaded for a post. URLs of other servers are not loaded: those servers would learn who reads the
 * post, and could send a file of any size. The height is limited, so that readers can scroll past any image.
 */
export const PostPicture = ({ data }: { data: JsonValue }) =>
  typeof data === 'string' &&
  !/^\s*([a-z][\w+.-]*:)?\/\//i.test(data) && (
    <QuorviCachedNetworkImage url={data} fit="fitWidth" className="my-8 max-h-4000 rounded-16" />
  )
