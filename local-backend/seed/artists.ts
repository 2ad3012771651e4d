/*
 * Defines the groups and artists that the other seeds build on, and inserts them. Small builders
 * turn short argument lists into complete rows, and seedArtists adds two rows that the exported
 * list leaves out. Votes, boards and galleries refer to these rows by id or by position in the
 * list, so renumbering or reordering them changes other seeds.
 */
import type { Database } from '../server/database'
import { insertRows } from './rows'
import { texts, type Texts } from './texts'

/**
 * The picture number is independent of the id: group 1 shows group/14.svg.
 */
const group = (id: number, picture: number, name: Texts) => ({ id, name, image: `group/${picture}.svg` })

/**
 * The ids run from 1 to 8 without a gap. Artists name them in group_id, and the further votes pick
 * a group with 1 + number % 8, so a removed group would leave references to nothing.
 */
export const groups = [
  group(1, 14, texts('루미나', 'LUMINA', 'ルミナ', '露米娜')),
  group(2, 18, texts('새벽정원', 'Dawn Garden', '夜明けの庭', '黎明花园', '黎明花園')),
  group(3, 31, texts('나이트폼', 'NIGHTFOAM', 'ナイトフォーム', '夜之泡沫')),
  group(4, 16, texts('소금사탕', 'Salty Candy', '塩キャンディ', '海盐糖', '海鹽糖')),
  group(5, 3, texts('모노레일', 'MONORAIL', 'モノレール', '单轨列车', '單軌列車')),
  group(6, 22, texts('파도상점', 'Wave Store', '波の商店', '海浪商店')),
  group(7, 24, texts('미나모자', 'MINAMOZA', 'ミナモ座', '水面座')),
  group(8, 30, texts('구름위라디오', 'Cloud Radio', '雲上ラジオ', '云上电台', '雲上電台')),
]

/**
 * Becomes two flags: 'kpop' sets is_kpop, 'musical' sets is_musical, and 'both' sets the two of
 * them.
 */
type Stage = 'kpop' | 'musical' | 'both'

/**
 * Everything but the id and the name may be null. A null picture gives a null image instead of a
 * path, because && passes the null through. Leaving out the stage means 'kpop', so artist 1 gets
 * is_kpop true and is_musical false, while artist 25, a 'musical' one, gets the reverse.
 */
const artist = (
  id: number,
  picture: number | null,
  gender: 'female' | 'male' | null,
  birth: string | null,
  groupId: number | null,
  name: Texts,
  stage: Stage = 'kpop',
) => ({
  id,
  name,
  gender,
  group_id: groupId,
  image: picture && `artist/${picture}.svg`,
  birth_date: birth,
  is_kpop: stage !== 'musical',
  is_musical: stage !== 'kpop',
  deleted_at: null as string | null,
})

/**
 * The order matters as much as the ids: the first twelve get an official board and the first ten
 * become gallery celebrities. The further votes draw their singers from ids 1 to 24, so those must
 * stay without gaps. New artists belong at the end, with an id other than 33, which seedArtists
 * uses itself.
 */
export const artists = [
  artist(1, 58, 'female', '2002-03-14', 1, texts('서하린', 'Seo Harin', 'ソ・ハリン', '徐荷璘')),
  artist(2, 52, 'male', '1999-11-02', null, texts('도윤재', 'Do Yunjae', 'ド・ユンジェ', '都允宰')),
  artist(3, 54, 'female', '2001-06-21', 2, texts('한이솔', 'Han Isol', 'ハン・イソル', '韩伊率', '韓伊率')),
  artist(4, 45, 'male', '2000-01-09', 3, texts('권태오', 'Kwon Taeo', 'クォン・テオ', '权泰吾', '權泰吾')),
  artist(5, 42, 'female', '1998-12-23', null, texts('문채이', 'Mun Chaei', 'ムン・チェイ', '文彩伊')),
  artist(6, 70, 'male', '2001-08-30', 3, texts('백시우', 'Baek Siwoo', 'ペク・シウ', '白时雨', '白時雨')),
  artist(7, 74, 'female', '2003-02-05', 1, texts('유나겸', 'Yu Nagyeom', 'ユ・ナギョム', '刘娜谦', '劉娜謙')),
  artist(8, 85, 'female', '2002-10-17', 1, texts('오로아', 'O Roa', 'オ・ロア', '吴露雅', '吳露雅')),
  artist(9, 65, 'male', '2000-04-28', 2, texts('차이현', 'Cha Ihyeon', 'チャ・イヒョン', '车以贤', '車以賢')),
  artist(10, 41, 'female', '2004-01-19', 2, texts('민서루', 'Min Seoru', 'ミン・ソル', '闵书路', '閔書路')),
  artist(11, 57, 'female', '2003-07-07', 4, texts('고은별', 'Go Eunbyeol', 'コ・ウンビョル', '高恩星')),
  artist(12, 25, 'female', '2004-09-12', 4, texts('진하루', 'Jin Haru', 'チン・ハル', '陈夏露', '陳夏露')),
  artist(13, 68, 'female', '2002-12-31', 4, texts('표리안', 'Pyo Rian', 'ピョ・リアン', '表理安')),
  artist(14, 24, 'male', '1999-05-16', 5, texts('남도하', 'Nam Doha', 'ナム・ドハ', '南道河')),
  artist(15, 14, 'male', '2001-03-03', 5, texts('하승주', 'Ha Seungju', 'ハ・スンジュ', '河承柱')),
  artist(16, 76, 'male', '2002-01-25', 5, texts('강이든', 'Kang Ideun', 'カン・イドゥン', '姜以登')),
  artist(17, 26, 'male', '2000-08-08', 5, texts('연다온', 'Yeon Daon', 'ヨン・ダオン', '延多温', '延多溫')),
  artist(18, 80, 'male', '1998-02-14', 6, texts('류해담', 'Ryu Haedam', 'リュ・ヘダム', '柳海潭')),
  artist(19, 6, 'female', '2001-11-11', 6, texts('신라온', 'Shin Raon', 'シン・ラオン', '申罗温', '申羅溫')),
  artist(20, 37, 'male', '2003-05-27', 6, texts('배로운', 'Bae Roun', 'ペ・ロウン', '裴路云', '裴路雲')),
  artist(
    21,
    12,
    'female',
    '2002-04-04',
    7,
    texts('미나세 히요리', 'Minase Hiyori', '水瀬ひより', '水濑日和', '水瀨日和'),
  ),
  artist(22, 43, 'female', '2001-01-30', 7, texts('토노 아카리', 'Tono Akari', '遠野灯', '远野灯', '遠野燈')),
  artist(23, 66, 'male', '2000-09-09', 8, texts('루팅란', 'Lu Tinglan', 'ルー・ティンラン', '陆听澜', '陸聽瀾')),
  artist(24, 7, 'female', '2002-06-06', 8, texts('선완저우', 'Shen Wanzhou', 'シェン・ワンジョウ', '沈晚舟')),
  artist(
    25,
    22,
    'male',
    '1991-10-20',
    null,
    texts('정유담', 'Jeong Yudam', 'チョン・ユダム', '郑维潭', '鄭維潭'),
    'musical',
  ),
  artist(
    26,
    11,
    'female',
    '1989-07-01',
    null,
    texts('홍이레', 'Hong Ire', 'ホン・イレ', '洪以来', '洪以來'),
    'musical',
  ),
  artist(27, 46, 'male', '1994-03-22', null, texts('임도율', 'Im Doyul', 'イム・ドユル', '任道律'), 'musical'),
  artist(
    28,
    18,
    'female',
    '1993-01-13',
    null,
    texts('서지온', 'Seo Jion', 'ソ・ジオン', '徐智温', '徐智溫'),
    'musical',
  ),
  artist(29, 73, 'female', '1997-08-15', null, texts('안여름', 'An Yeoreum', 'アン・ヨルム', '安夏'), 'both'),
  artist(30, 84, 'male', '2001-12-12', null, texts('주하민', 'Ju Hamin', 'チュ・ハミン', '朱河旻')),
  artist(
    31,
    53,
    'female',
    '1999-01-27',
    null,
    texts('노아 린드크비스트', 'Noa Lindqvist', 'ノア・リンドクヴィスト', '诺亚·林德奎斯特', '諾亞·林德奎斯特'),
  ),
  artist(32, null, null, null, null, texts('심오늘', 'Sim Oneul', 'シム・オヌル', '沈今日')), // only a name
]

/**
 * Groups go in before artists, whose group_id refers to them.
 */
export async function seedArtists(database: Database): Promise<void> {
  // Candidates that stand for a group carry artist 0, so this row gives that id something to point
  // to. It stays out of the exported list, where code that walks the artists would take it for a
  // person.
  const groupPlaceholder = artist(0, null, null, null, null, texts('그룹', 'Group', 'グループ', '组合', '組合'))
  // Built apart from the exported list, so the seeds that use `artists` never pick the deleted one
  // for a board, a gallery or a vote.
  const deleted = artist(
    33,
    21,
    'male',
    '1996-06-01',
    null,
    texts('조한빛', 'Jo Hanbit', 'チョ・ハンビッ', '赵韩光', '趙韓光'),
  )
  await insertRows(database, 'artist_group', groups)
  // The rows all come from artist(), so they have the same columns. The deletion time is added
  // here, at the moment of seeding, since the builder sets it to null.
  await insertRows(database, 'artist', [
    groupPlaceholder,
    ...artists,
    { ...deleted, deleted_at: new Date().toISOString() },
  ])
}
