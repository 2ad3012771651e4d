/*
 * Seeds the rewards that a vote can lead to. Three places hold translated addresses and
 * descriptions, and reward combines a title with an optional place into one complete row. Rewards
 * 1 to 3 have a place and thus a location and a size guide; 4 to 6 do without.
 */
import type { Database } from '../server/database'
import { insertRows } from './rows'
import { inEachLanguage, texts, type Texts } from './texts'

/**
 * Where a reward can be seen, in all languages.
 */
interface Place {
  readonly address: Texts
  readonly about: Texts
}

const subway: Place = {
  address: texts(
    '서울 성동구 느티나무역 2번 출구 앞',
    'Neutinamu Station, exit 2, Seongdong-gu, Seoul',
    'ソウル 城東区 ヌティナム駅 2番出口前',
    '首尔城东区榉树站2号出口前',
    '首爾城東區櫸樹站2號出口前',
  ),
  about: texts(
    '하루 12만 명이 지나는 환승 통로입니다. 막차까지 불이 켜져 있어요.',
    'A passage that 120,000 people take every day. The lights stay on until the last train.',
    '1日12万人が通る乗り換え通路です。終電まで明かりがついています。',
    '每天有12万人经过的换乘通道，灯光亮到末班车。',
    '每天有12萬人經過的轉乘通道，燈光亮到末班車。',
  ),
}
const crossing: Place = {
  address: texts(
    '서울 마포구 물결로 77, 파도빌딩 외벽',
    'Pado Building, 77 Mulgyeol-ro, Mapo-gu, Seoul',
    'ソウル 麻浦区 ムルギョル路77 パドビル外壁',
    '首尔麻浦区水波路77号波涛大厦外墙',
    '首爾麻浦區水波路77號波濤大廈外牆',
  ),
  about: texts(
    '횡단보도에서 올려다보면 바로 보입니다. 영상은 10분마다 한 번 나와요.',
    'Look up from the crossing and you see it. The film runs every ten minutes.',
    '横断歩道から見上げるとすぐ見えます。映像は10分ごとに流れます。',
    '在人行横道抬头就能看到，影片每10分钟播放一次。',
    '在斑馬線抬頭就能看到，影片每10分鐘播放一次。',
  ),
}
const cafe: Place = {
  address: texts(
    '서울 용산구 노을길 12, 카페 오후창가',
    'Café Ohu Changga, 12 Noeul-gil, Yongsan-gu, Seoul',
    'ソウル 龍山区 ノウル通り12 カフェ午後の窓辺',
    '首尔龙山区晚霞路12号 午后窗边咖啡馆',
    '首爾龍山區晚霞路12號 午後窗邊咖啡館',
  ),
  about: texts(
    '사흘 동안 컵홀더와 포토존을 준비합니다.',
    'Cup sleeves and a photo corner for three days.',
    '3日間、カップスリーブとフォトゾーンを用意します。',
    '为期三天，准备杯套和拍照区。',
    '為期三天，準備杯套和拍照區。',
  ),
}
/**
 * The line break matters: reward splits the text there into a list with two entries.
 */
const screenSize = texts(
  '세로 화면 1080 × 1920\n가장자리 60은 비워 주세요',
  'Upright screen, 1080 × 1920\nKeep 60 free at the edges',
  '縦画面 1080 × 1920\n端から60は空けてください',
  '竖屏 1080 × 1920\n边缘请留出60',
  '直式螢幕 1080 × 1920\n邊緣請留出60',
)

/**
 * Picture names follow from the id. Reward 1 with three pictures uses 10, 11 and 12, then 17 for
 * the location and 18 for the size guide. More than seven pictures would run into these two, and
 * an id of 10 would share its thumbnail with the first picture of reward 1. Without a place, three
 * fields are undefined; JSON leaves them out, and the database fills in null.
 */
const reward = (id: number, title: Texts, place?: Place, pictures = 1) => ({
  id,
  title,
  order: id,
  thumbnail: `reward/${id}.svg`,
  overview_images: Array.from({ length: pictures }, (_, at) => `reward/${id * 10 + at}.svg`),
  location:
    place &&
    inEachLanguage((language) => ({
      map: [`map/${id}.svg`],
      address: [place.address[language]],
      images: [`reward/${id * 10 + 7}.svg`],
      desc: [place.about[language]],
    })),
  size_guide:
    place &&
    inEachLanguage((language) => [{ image: [`reward/${id * 10 + 8}.svg`], desc: screenSize[language].split('\n') }]),
  size_guide_images: place && [`reward/${id * 10 + 8}.svg`],
})

/**
 * The id also serves as the order, so the list appears as numbered here.
 */
const rewards = [
  reward(
    1,
    texts(
      '지하철 응원 광고 2주',
      'Two weeks on a subway screen',
      '地下鉄の応援広告 2週間',
      '地铁应援广告两周',
      '地鐵應援廣告兩週',
    ),
    subway,
    3,
  ),
  reward(
    2,
    texts(
      '사거리 대형 전광판 하루',
      'A day on the big screen at the crossing',
      '交差点の大型ビジョン 1日',
      '路口大屏一天',
      '路口大螢幕一天',
    ),
    crossing,
    2,
  ),
  reward(
    3,
    texts('생일 카페 열기', 'A birthday café', 'センイルカフェ開催', '举办生日咖啡馆', '舉辦生日咖啡館'),
    cafe,
    2,
  ),
  reward(
    4,
    texts('팬 이름으로 나무 심기', 'Trees in the fans’ name', 'ファンの名前で植樹', '以粉丝之名植树', '以粉絲之名植樹'),
  ),
  reward(5, texts('응원 커피차 보내기', 'A coffee truck on set', '差し入れのコーヒーカー', '应援咖啡车', '應援咖啡車')),
  reward(
    6,
    texts(
      '앱 첫 화면 축하 배너',
      'A banner on the home screen',
      'ホーム画面のお祝いバナー',
      '首页祝贺横幅',
      '首頁祝賀橫幅',
    ),
  ),
]

/**
 * Returns the promise of the insert, so the caller has to await it before seeding anything that
 * needs rewards.
 */
export const seedRewards = (database: Database): Promise<void> => insertRows(database, 'reward', rewards)
