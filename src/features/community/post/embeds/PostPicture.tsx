import type { JsonValue } from '#/core/json'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

/**
 * A picture as wide as the text. Only what was uploaded for posts: pictures of others would learn who reads, and could
 * be of any size. Nobody has to scroll past an endless one.
 */
export const PostPicture = ({ data }: { data: JsonValue }) =>
  typeof data === 'string' &&
  !/^\s*([a-z][\w+.-]*:)?\/\//i.test(data) && (
    <QuorviCachedNetworkImage url={data} fit="fitWidth" className="my-8 max-h-4000 rounded-16" />
  )
