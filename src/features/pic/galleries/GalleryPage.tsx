/*
 * Lists all galleries as large cover tiles under a section header. A tap pushes the detail page
 * with the id of the gallery, and that page loads the articles itself.
 */
import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { galleryDetailPage, push } from '#/navigation'
import { QuorviSectionHeader } from '#/ui/controls/SectionHeader'
import { UnpagedList } from '#/ui/lists/UnpagedList'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncGalleryListProvider } from './galleries'

export function GalleryPage() {
  const t = useTexts()
  // The skeleton has the same aspect ratio as the tiles, so the layout holds when the covers
  // replace it. A gallery without a cover passes an empty URL to the image and still shows its
  // title.
  const query = useQuery(asyncGalleryListProvider)
  // The header keeps its height and the list takes the rest. Without `min-h-0` the list's box
  // could not become smaller than its content and would grow past the page.
  return (
    <div className="flex h-full flex-col">
      <div className="px-16 pb-4">
        <QuorviSectionHeader title={t.artistGallery} />
      </div>
      <div className="min-h-0 grow">
        <UnpagedList query={query} skeleton={<ShimmerLoading className="aspect-[1.45] rounded-20" />}>
          {({ id, titleEn, cover }) => (
            <li key={id}>
              <button
                type="button"
                onClick={() => push(galleryDetailPage({ galleryId: id }))}
                className="press relative block aspect-[1.45] w-full overflow-hidden rounded-20"
              >
                <QuorviCachedNetworkImage url={cover ?? ''} className="size-full" />
                <span className="absolute inset-x-0 bottom-0 bg-linear-to-t from-black/70 to-transparent px-16 pt-40 pb-14 text-left text-18 font-bold text-white">
                  {titleEn}
                </span>
              </button>
            </li>
          )}
        </UnpagedList>
      </div>
    </div>
  )
}
