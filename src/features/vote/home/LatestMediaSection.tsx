/*
 * Draws the section of recent videos on the home. `useQuery` reads the shared list, and its whole
 * result goes to `ListSection` together with a skeleton, a text for an empty list and a function
 * that turns the videos into tiles. `VideoTitle` relies on the capturing group in its split: "Live
 * #one now" becomes "Live ", "#one", " now", so the hashtag has index 1. A title that starts with
 * a hashtag yields an empty first part, which keeps this parity.
 */
import { useQuery } from '@tanstack/react-query'

import { refetchFailedQueries } from '#/backend/query-client'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { openVideo } from '#/platform/links/videos'
import { PlayFillIcon } from '#/ui/icons'
import { ListSection } from '#/ui/lists/ListSection'

import { asyncLatestMediaProvider } from './latest-media'
import { GridTwoColumn, PictureTile, TilesSkeleton } from './PictureTiles'

/** The latest videos. A tap opens the video app or the browser. */
export function LatestMediaSection() {
  const t = useTexts()
  // The skeleton's six tiles match the limit of six in `fetchLatestVideos`. Change both together,
  // or the section changes its height when a full list arrives.
  const list = useQuery(asyncLatestMediaProvider)
  return (
    <ListSection
      onRetry={() => void refetchFailedQueries()}
      title={t.latestMedia}
      list={list}
      skeleton={<TilesSkeleton count={6} />}
      nothing={t.noData}
    >
      {(videos) => (
        <GridTwoColumn>
          {videos.map((video) => (
            <PictureTile
              key={video.id}
              picture={video.thumbnailUrl}
              placeholder={<PlayMark />}
              onPress={() => void openVideo(video.videoId)}
            >
              <VideoTitle title={getLocaleTextFromJson(video.title)} />
            </PictureTile>
          ))}
        </GridTwoColumn>
      )}
    </ListSection>
  )
}

/**
 * The bottom padding equals the minimum height of the name strip in `PictureTile`, so the icon is
 * centred in the part of the tile above a short title.
 */
const PlayMark = () => (
  <span className="grid size-full place-items-center bg-primary/10 pb-30 text-primary">
    <PlayFillIcon aria-hidden className="size-32" />
  </span>
)

/** Highlights hashtags: after the split, every second part is one. */
const VideoTitle = ({ title }: { title: string }) => (
  <span className="line-clamp-4">
    {title.split(/(#[^\s#]+)/).map((part, index) =>
      index % 2 ? (
        <span key={index} className="font-semibold text-secondary">
          {part}
        </span>
      ) : (
        part
      ),
    )}
  </span>
)
