/*
 * Renders Markdown with tables and its own styles. `unwrapDisallowed` keeps the words of a link
 * although the link itself is dropped.
 */
import Markdown from 'react-markdown'
import remarkGfm from 'remark-gfm'

/**
 * The elements come out of the Markdown, so their styles are set from the parent by selectors.
 */
const look = [
  '[&_h1]:mb-16 [&_h1]:text-18 [&_h1]:font-bold [&_h2]:mt-24 [&_h2]:mb-8 [&_h2]:text-16 [&_h2]:font-bold',
  '[&_li]:ml-[2.5ch] [&_ol]:list-decimal [&_ul]:list-disc [&_p]:my-8',
  '[&_td]:border [&_td]:border-grey-300 [&_td]:p-8 [&_th]:border [&_th]:border-grey-300 [&_th]:p-8 [&_th]:text-left',
].join(' ')

/** Terms or privacy policy as Markdown, without links and images. */
export const PolicyText = ({ content }: { content: string }) => (
  <article className={look}>
    <Markdown remarkPlugins={[remarkGfm]} disallowedElements={['a', 'img']} unwrapDisallowed>
      {content}
    </Markdown>
  </article>
)
