/*
 * Seeds what the app reads about itself: settings, versions, policies, banners, videos and popups.
 * Most rows are built from short lists when the module loads, and seedOperation adds the remaining
 * columns and inserts table by table. The banner of the campaign uses the id exported by the store
 * seed, so seedStore runs earlier in the overall order. Dates are relative to now, which keeps
 * current, past and future entries in these states on whatever day the seed runs.
 */
import packageJson from '../../package.json'
import type { Database } from '../server/database'
import { policies } from './policies'
import { insertRows } from './rows'
import { boost } from './store'
import { inEachLanguage, texts, type Texts } from './texts'
import { inDays } from './times'

/**
 * Each entry becomes one row with a key and a value. All values are strings, even the flag and the
 * lists, whose items are separated by commas without spaces.
 */
const config = {
  VIRTUAL_KEYWORDS: 'emulator,simulator,genymotion,sdk_gphone,vbox,andy',
  VIRTUAL_BLUESTACK_KEWORDS: 'bluestacks,bstk',
  VIRTUAL_HARDWARE_KEYWORDS: 'goldfish,ranchu,vbox86,ttvm',
  VIRTUAL_MANUFACTURER_KEYWORDS: 'genymotion,nox,microvirt',
  VIRTUAL_CPU_KEYWORD: 'hypervisor,virtualbox,qemu',
  VIRTUAL_TTL_RANGE: '62,126',
  VIRTUAL_MAC_KEYWORDS: '08:00:27,00:1c:42',
  PURCHASE_PENDING_INTAKE_ANDROID: 'true',
  ADMOB_ANDROID_VOTE_DETAIL: 'local/vote-detail',
  ADMOB_ANDROID_GOONGHAP_LOADING_TOP: 'local/reading-top',
  ADMOB_ANDROID_GOONGHAP_LOADING_BOTTOM: 'local/reading-bottom',
  ADMOB_ANDROID_POSTVIEW_TOP: 'local/post-top',
  ADMOB_ANDROID_POSTVIEW_BOTTOM: 'local/post-bottom',
}

/**
 * Both versions come from package.json and therefore move together when the app gets a new
 * version. The same object serves all five platforms.
 */
const release = { version: packageJson.version, force_version: packageJson.version, url: 'https://quorvi.example/app' }

const winter = texts(
  '겨울 무대의 주인공을 뽑아 주세요',
  'Who owns the stage this winter?',
  '冬のステージの主役を選んでください',
  '选出冬日舞台的主角',
  '選出冬日舞台的主角',
)
const tour = texts(
  '새벽정원 겨울 투어 예매가 열렸어요',
  'Dawn Garden’s winter tour is on sale',
  '夜明けの庭 冬ツアーの予約開始',
  '黎明花园冬季巡演开票',
  '黎明花園冬季巡演開賣',
)
const thanks = texts(
  '올 한 해 나눈 별 3억 개, 고마워요',
  '300 million stars this year. Thank you!',
  '今年みんなで贈った星は3億個。ありがとう',
  '今年我们一起送出三亿颗星，谢谢大家',
  '今年我們一起送出三億顆星，謝謝大家',
)
const boostDay = texts(
  '별사탕 사면 보너스가 절반 더!',
  'Half as much again with every pack',
  'どのパックもボーナス50%増し',
  '购买任意礼包多送一半',
  '購買任意禮包多送一半',
)
const talk = texts('오늘의 이야기를 남겨 보세요', 'Share today’s story', '今日のできごとを話そう', '分享今天的故事')

/**
 * The callback ignores the language, so each one gets the same path. The column still has the
 * shape of a translated picture.
 */
const pictureInEachLanguage = (picture: number) => inEachLanguage(() => `banner/${picture}.svg`)

/**
 * The null fields are needed although most banners never change them. insertRows takes its columns
 * from the first banner, so a start_at or deleted_at set further down would be lost if the key
 * were missing here. Only banners with order 2 get a duration of their own, 4500; the others store
 * null.
 */
const banner = (location: string, order: number, picture: number, title: Texts, link: string | null = null) => ({
  location,
  order,
  title,
  link,
  thumbnail: `banner/${picture}.svg`,
  image: pictureInEachLanguage(picture),
  duration: order === 2 ? 4_500 : null,
  promotion_campaign_id: null as string | null,
  start_at: null as string | null,
  end_at: null as string | null,
  deleted_at: null as string | null,
})

/**
 * Overrides follow the spread, or the nulls from banner would win. The first three of vote_home
 * have no limits, and orders 4 to 7 cover the special cases.
 */
const banners = [
  banner('vote_home', 1, 4, winter, '/vote/detail/1'),
  banner('vote_home', 2, 6, tour, 'https://tickets.example/dawn-garden'),
  banner('vote_home', 3, 27, talk, '/community/home'),
  banner('community_home', 1, 27, talk, '/community/board_list'),
  banner('community_home', 2, 10, thanks),
  banner('pic_home', 1, 28, winter, '/vote/detail/3'),
  // Not visible: past, in the future and deleted.
  { ...banner('vote_home', 4, 9, tour), end_at: inDays(-2) },
  { ...banner('vote_home', 5, 11, tour), start_at: inDays(4) },
  { ...banner('vote_home', 6, 12, tour), deleted_at: inDays(-1) },
  // Belongs to the running campaign.
  { ...banner('vote_home', 7, 13, boostDay), promotion_campaign_id: boost },
]

/** Episodes of a series, older than the other videos. */
const episodes = Array.from({ length: 18 }, (_, at) =>
  texts(
    `쿼르비 주간 소식 ${at + 1}화 #쿼르비 #비하인드`,
    `Quorvi weekly, episode ${at + 1} #quorvi #backstage`,
    `週刊クオルビ 第${at + 1}回 #クオルビ`,
    `Quorvi每周快讯 第${at + 1}期 #quorvi`,
    `Quorvi每週快訊 第${at + 1}期 #quorvi`,
  ),
)

/**
 * The position in this list decides the date, the id and which video is deleted. The 18 episodes
 * take positions 0 to 17, so the first title after them is 18 and the practice room is 19. A title
 * added in front of these moves the deletion to another video.
 */
const videos = [
  ...episodes,
  texts(
    '서하린 첫눈 라이브',
    'Seo Harin sings First Snow',
    'ソ・ハリン 初雪ライブ',
    '徐荷璘 初雪现场',
    '徐荷璘 初雪現場',
  ),
  texts(
    '나이트폼 안무 연습실',
    'NIGHTFOAM in the practice room',
    'ナイトフォーム 練習室',
    '夜之泡沫 练习室',
    '夜之泡沫 練習室',
  ),
  texts(
    '도윤재가 읽는 팬레터',
    'Do Yunjae reads your letters',
    'ド・ユンジェが読むファンレター',
    '都允宰读粉丝来信',
    '都允宰讀粉絲來信',
  ),
  texts(
    '모노레일 대기실 24시',
    'A day backstage with MONORAIL',
    'モノレール 楽屋24時',
    '单轨列车 后台24小时',
    '單軌列車 後台24小時',
  ),
  texts(
    '소금사탕의 겨울 도시락',
    'Salty Candy pack a winter lunch',
    '塩キャンディの冬のお弁当',
    '海盐糖的冬日便当',
    '海鹽糖的冬日便當',
  ),
  texts('11월 투표 시상식', 'November’s winners', '11月の授賞式', '十一月颁奖礼', '十一月頒獎禮'),
  texts('한이솔 작업실 구경', 'Inside Han Isol’s studio', 'ハン・イソルの作業室', '韩伊率的工作室', '韓伊率的工作室'),
  texts(
    '뮤지컬 배우들의 목 푸는 법',
    'How musical actors warm up',
    'ミュージカル俳優の発声練習',
    '音乐剧演员如何开嗓',
    '音樂劇演員如何開嗓',
  ),
]

/**
 * The tables are filled one after the other, and a failed insert stops the rest.
 */
export async function seedOperation(database: Database): Promise<void> {
  await insertRows(
    database,
    'config',
    Object.entries(config).map(([key, value]) => ({ key, value })),
  )
  // One row holds all platforms, one column for each.
  await insertRows(database, 'version', [
    { ios: release, android: release, macos: release, windows: release, linux: release },
  ])
  // The policies carry no date themselves; all get the same one, 150 days back.
  await insertRows(
    database,
    'policy',
    policies.map((policy) => ({ ...policy, created_at: inDays(-150) })),
  )
  await insertRows(database, 'banner', banners)
  await insertRows(
    database,
    'media',
    videos.map((title, at) => {
      // Numbers run against the positions: with 26 videos, position 0 becomes quorvi-26 and
      // position 25 quorvi-01. Adding a title therefore shifts the ids of all videos before it.
      const video = `quorvi-${String(videos.length - at).padStart(2, '0')}`
      // Position 0 is 30 days old and position 25 five days old, so later titles are newer. From
      // position 31 on, the date would lie in the future.
      return {
        title,
        video_id: video,
        video_url: `https://videos.example/watch?v=${video}`,
        created_at: inDays(at - 30),
        deleted_at: at === 19 ? inDays(-2) : null,
      }
    }),
  )
  // Both popups are current. The first ends in nine days and is meant for all platforms; the
  // second has no end and is for android. The first one spells out its null image so that the
  // column exists for the second.
  await insertRows(database, 'popup', [
    {
      title: texts('연말 투표 일정 안내', 'Voting over the holidays', '年末の投票日程', '年末投票安排'),
      content: texts(
        '12월 31일 밤 11시부터 1월 1일 새벽 1시까지 점검이 있어요. 진행 중인 투표는 그만큼 길어집니다.',
        'We are away for maintenance from 11 pm on December 31 to 1 am. Running votes last that much longer.',
        '12月31日23時から1月1日1時まで点検を行います。進行中の投票はその分延長されます。',
        '12月31日23点至1月1日凌晨1点进行维护，进行中的投票将相应延长。',
        '12月31日23點至1月1日凌晨1點進行維護，進行中的投票將相應延長。',
      ),
      image: null,
      platform: 'all',
      start_at: inDays(-1),
      stop_at: inDays(9),
    },
    {
      title: boostDay,
      content: texts(
        '캔디 부스트 데이 동안 모든 상품에 보너스가 붙어요.',
        'During Candy Boost Day every pack brings more.',
        'キャンディブーストデーは全商品にボーナスがつきます。',
        '糖果加倍日期间，所有礼包都有额外奖励。',
        '糖果加倍日期間，所有禮包都有額外獎勵。',
      ),
      image: pictureInEachLanguage(13),
      platform: 'android',
      start_at: inDays(-0.5),
      stop_at: null,
    },
  ])
}
