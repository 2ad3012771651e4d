import { useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { appSettingProvider } from '#/settings'

/** Comments always show the author's name, but posts can be anonymous. Warns users who post anonymously. */
export function ShownName({ post }: { post: PostModel }) {
  const t = useTexts()
  const { data: profile } = useUserInfo()
  const hidesName = appSettingProvider((setting) => setting.postAnonymousMode)
  const hasHiddenName = post.isAnonymous === true && post.userId === profile?.id
  if (!profile?.nickname || !(hidesName || hasHiddenName)) return null
  return <p className="px-20 pb-6 text-12 wrap-anywhere text-grey-700">{t.commentsShowName(profile.nickname)}</p>
}
