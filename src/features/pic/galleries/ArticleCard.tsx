/*
 * Lays out one article, with its title and date above a card that holds the images and the text.
 * The image area keeps its height without images, so the text starts at the same place in each
 * card.
 */
import { formatDateTime } from '#/core/date-time'
import type { ArticleModel } from '#/models/pic'

import { ArticleImages } from './ArticleImages'

/**
 * The date is the first ten characters of `formatDateTime`, so a change to that format also
 * changes this header.
 */
export const ArticleCard = ({ article }: { article: ArticleModel }) => (
  <article className="px-16 pt-8 pb-24">
    <header className="mb-8 flex items-baseline gap-8 px-4">
      <h2 className="min-w-0 grow text-16 font-bold">{article.titleKo}</h2>
      <time className="shrink-0 text-12 font-bold text-grey-700 italic tabular-nums">
        {formatDateTime(article.createdAt).slice(0, 10)}
      </time>
    </header>
    {/* All cards have the same height, unless a long text needs more. */}
    <div className="min-h-800 overflow-hidden rounded-20 bg-white shadow-card inset-ring-1 inset-ring-grey-200">
      <div className="h-600">{article.articleImage && <ArticleImages images={article.articleImage} />}</div>
      <p className="p-16 text-14/22 wrap-anywhere whitespace-pre-line">{article.content}</p>
    </div>
  </article>
)
