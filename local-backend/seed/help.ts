/*
 * Turns hand-written announcements and questions into rows for three tables, and inserts them when
 * seedHelp runs. The rows are built once, when the module loads, so their relative dates count
 * from that moment and not from the call. Announcements stand alone, while questions point to
 * their category by its code. Texts go in as objects with one entry per language, which insertRows
 * passes on as JSON.
 */
import type { Database } from '../server/database'
import { insertRows } from './rows'
import { inEachLanguage, texts, type Texts } from './texts'
import { inDays } from './times'

/**
 * Takes the age in days as a positive number and negates it for inDays, so 23 means 23 days ago.
 * Every row gets the same keys here. That matters because insertRows reads the column names from
 * the first row and drops whatever else a later row holds.
 */
const notice = (id: number, days: number, title: Texts, content: Texts, isPinned = false) => ({
  id,
  status: 'PUBLISHED',
  is_pinned: isPinned,
  title,
  content,
  created_at: inDays(-days),
})

/**
 * Order and age differ on purpose of the data: notice 3 is two days old and newer than pinned
 * notice 1 with its three days. The draft is the newest of all, and its status has to follow the
 * spread to replace PUBLISHED.
 */
const notices = [
  notice(
    1,
    3,
    texts(
      '연말 투표 일정과 결과 발표 안내',
      'Year-end votes: dates and results',
      '年末投票の日程と結果発表',
      '年末投票日程与结果公布',
    ),
    texts(
      '12월 31일 23시 59분에 올해의 모든 투표가 마감됩니다. 결과는 1월 2일 정오에 이 자리에서 알려 드려요.\n\n남은 코튼캔디는 마감 전에 사용해 주세요.',
      'All votes of this year close on December 31 at 23:59. We announce the results here on January 2 at noon.\n\nPlease use your cotton candy before then.',
      '今年の投票はすべて12月31日23時59分に締め切ります。結果は1月2日正午にここでお知らせします。',
      '今年所有投票于12月31日23:59截止。结果将于1月2日中午在此公布。',
    ),
    true,
  ),
  notice(
    2,
    23,
    texts(
      '별사탕을 사칭한 판매에 주의해 주세요',
      'Beware of sellers of star candy',
      'スターキャンディの転売にご注意ください',
      '请警惕冒充出售星星糖的行为',
    ),
    texts(
      '별사탕은 앱의 상점에서만 판매합니다. 다른 곳에서 산 별사탕은 돌려 드릴 수 없습니다.',
      'Star candy is sold only in the store of this application. We cannot replace candy bought elsewhere.',
      'スターキャンディはアプリのストアでのみ販売しています。',
      '星星糖仅在应用商店内出售。',
    ),
    true,
  ),
  notice(
    3,
    2,
    texts('새벽 점검 안내', 'Maintenance tonight', '深夜メンテナンスのお知らせ', '凌晨维护通知'),
    texts(
      '새벽 3시부터 30분 동안 투표와 충전이 잠시 멈춥니다.',
      'From 3:00 for half an hour, voting and charging pause.',
      '午前3時から30分間、投票とチャージが止まります。',
      '凌晨3点起30分钟内，投票与充值将暂停。',
    ),
  ),
  notice(
    4,
    8,
    texts(
      '새로운 궁합 이야기가 열렸어요',
      'New compatibility readings',
      '新しい相性診断ができました',
      '全新合盘故事上线',
    ),
    texts(
      '좋아하는 아티스트와의 궁합을 확인해 보세요.',
      'See how well you and your artist match.',
      '推しとの相性を見てみましょう。',
      '快来看看你与偶像的契合度。',
    ),
  ),
  {
    ...notice(
      5,
      1,
      texts('준비 중인 공지', 'A draft', '下書き', '草稿'),
      texts('아직 보이지 않습니다.', 'Not out yet.', '未公開', '未公开'),
    ),
    status: 'DRAFT',
  },
]

/**
 * The order numbers fall from 5 to 1 in the order of this list. The codes are what the questions
 * below refer to, so rename them in both places. GOONGHAP has no question and stands for an empty
 * category.
 */
const categories = [
  { code: 'CANDY', label: texts('별사탕', 'Star candy', 'スターキャンディ', '星星糖'), order_number: 5 },
  { code: 'VOTE', label: texts('투표', 'Votes', '投票', '投票'), order_number: 4 },
  { code: 'ACCOUNT', label: texts('계정', 'Account', 'アカウント', '账号'), order_number: 3 },
  { code: 'GOONGHAP', label: texts('궁합', 'Readings', '相性', '合盘'), order_number: 2 },
  { code: 'COMMUNITY', label: texts('커뮤니티', 'Community', 'コミュニティ', '社区'), order_number: 1 },
].map((category) => ({ ...category, active: true }))

/**
 * A question has either a plain answer or an answer_delta, and the other one is null. Keep both
 * keys in the first entry, since it decides the columns. The final map numbers the entries by
 * position: the first gets id 1 and order 10, the fourth id 4 and order 7.
 */
const faqs = [
  {
    category: 'CANDY',
    question: texts(
      '코튼캔디는 언제 사라지나요?',
      'When does cotton candy expire?',
      'コットンキャンディはいつ消えますか？',
      '棉花糖什么时候消失？',
    ),
    answer: null,
    answer_delta: inEachLanguage((language) => {
      // Picks the pair of strings for one language. A language without an entry here would give
      // undefined, and taking it apart would throw while the module loads.
      const [when, how] = {
        ko: ['받은 날 자정', '투표할 때 가장 먼저 쓰이니 따로 고르지 않아도 괜찮아요.'],
        en: ['At midnight of the day you got it', 'It is spent first when you vote, so there is nothing to choose.'],
        ja: ['受け取った日の深夜0時', '投票で最初に使われます。'],
        zh: ['获得当天的午夜', '投票时会最先使用。'],
        zh_CN: ['获得当天的午夜', '投票时会最先使用。'],
        'zh-TW': ['獲得當天的午夜', '投票時會最先使用。'],
      }[language] as [string, string]
      // Rich text as a Quill delta: a list of inserts, where an object instead of a string embeds
      // a picture. The line break after the picture ends the document, as the format expects.
      return {
        ops: [
          { insert: when, attributes: { bold: true } },
          { insert: `\n${how}\n` },
          { insert: { image: 'banner/candy.svg' } },
          { insert: '\n' },
        ],
      }
    }),
  },
  {
    category: 'VOTE',
    question: texts(
      '투표한 별사탕을 돌려받을 수 있나요?',
      'Can I get back the candy of a vote?',
      '投票したキャンディは戻せますか？',
      '投票用掉的糖可以退回吗？',
    ),
    answer: texts(
      '한 번 반영된 투표는 취소할 수 없습니다.',
      'A vote that has counted cannot be taken back.',
      '反映された投票は取り消せません。',
      '已生效的投票无法取消。',
    ),
    answer_delta: null,
  },
  {
    category: 'ACCOUNT',
    question: texts(
      '다른 휴대폰에서도 같은 계정을 쓸 수 있나요?',
      'Can I use my account on another phone?',
      '別の端末でも同じアカウントを使えますか？',
      '换手机后还能用同一个账号吗？',
    ),
    answer: texts(
      '같은 방법으로 로그인하면 그대로 이어집니다.',
      'Sign in the same way, and everything is there.',
      '同じ方法でログインすれば続きから使えます。',
      '用相同方式登录即可继续使用。',
    ),
    answer_delta: null,
  },
  {
    category: 'COMMUNITY',
    question: texts(
      '내가 쓴 글은 어디에서 볼 수 있나요?',
      'Where are my posts?',
      '自分の投稿はどこで見られますか？',
      '在哪里查看我的帖子？',
    ),
    answer: texts(
      '커뮤니티의 마이에서 볼 수 있어요.',
      'In the community, under My.',
      'コミュニティの「マイ」で見られます。',
      '在社区的“我的”中查看。',
    ),
    answer_delta: null,
  },
].map((faq, index) => ({ id: index + 1, status: 'PUBLISHED', order_number: 10 - index, ...faq }))

/** Announcements and frequently asked questions. */
export async function seedHelp(database: Database): Promise<void> {
  await insertRows(database, 'notices', notices)
  // Categories go in before the questions that name them.
  await insertRows(database, 'faq_categories', categories)
  await insertRows(database, 'faqs', faqs)
}
