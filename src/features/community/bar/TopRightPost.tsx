import { useTexts } from '#/l10n'
import { postSearchPage, pushCommunityPage } from '#/navigation'
import { PencilIcon, SearchIcon } from '#/ui/icons'

import { writePost } from '../posts/write-post'

const button = 'press grid size-44 place-items-center [&_svg]:size-24'

/** Over the boards of an artist: write a post, search for one. */
export function TopRightPost() {
  const t = useTexts()
  return (
    <div className="-mr-16 flex">
      <button
        type="button"
        aria-label={t.createPost}
        onClick={() => void writePost()}
        className={`${button} text-accessible-primary`}
      >
        <PencilIcon />
      </button>
      <button
        type="button"
        aria-label={t.search}
        onClick={() => pushCommunityPage(postSearchPage())}
        className={button}
      >
        <SearchIcon />
      </button>
    </div>
  )
}
