/**
 * Holds the legal texts as Markdown and lists them with type, language and version, one entry for
 * each text. seedOperation adds a date to the entries and stores them as rows of the policy table.
 * There are two languages, Korean and English, and both translations of a document carry the same
 * version. The texts are template literals, so line breaks count as written, and a backtick or a
 * dollar sign with a brace inside would need escaping.
 */
const termsKo = `# 쿼르비 이용약관

## 1. 이 약관이 다루는 것
이 약관은 쿼르비(이하 "서비스")를 이용하는 방법과, 이용자와 서비스가 서로에게 지는 책임을 정합니다. 가입할 때 동의하면 효력이 생깁니다.

## 2. 계정
- 계정은 한 사람이 하나만 만들 수 있습니다.
- 만 14세 미만은 가입할 수 없습니다.
- 계정을 빌려주거나 팔 수 없으며, 계정에서 일어난 일은 계정의 주인이 책임집니다.

## 3. 캔디
1. **별사탕**은 구매한 캔디이며 사라지지 않습니다.
2. **보너스 별사탕**은 구매나 이벤트로 받은 캔디이며, 표시된 달의 15일에 사라집니다.
3. **솜사탕**은 광고를 보고 받은 캔디이며, 표시된 시각에 사라집니다.
4. 투표에는 솜사탕, 보너스 별사탕, 별사탕 순서로 쓰입니다.

## 4. 투표
- 확정한 투표는 되돌릴 수 없습니다.
- 같은 투표 요청이 여러 번 전달되어도 캔디는 한 번만 쓰입니다.
- 자동 프로그램으로 넣은 표는 집계에서 빠지며, 쓴 캔디는 돌려드리지 않습니다.

## 5. 환불
쓰지 않은 별사탕은 구매한 날부터 7일 안에 환불받을 수 있습니다. 함께 받은 보너스 별사탕은 회수됩니다.

## 6. 하지 말아야 할 일
다른 이용자나 아티스트를 괴롭히는 글, 사적인 정보를 퍼뜨리는 글, 거짓 광고는 알리지 않고 지울 수 있습니다. 되풀이하면 이용이 제한됩니다.

## 7. 탈퇴
내 정보에서 언제든 탈퇴할 수 있습니다. 탈퇴하면 남은 캔디는 모두 사라집니다.`

/**
 * Follows the Korean terms section by section, with the same seven numbers. Change both together,
 * along with the version they share in the list below. The rules on candy have to agree: a vote
 * that needs 10 with 4 cotton candy, 3 bonus and 20 star candy at hand takes 4, then 3, then 3
 * star candy.
 */
const termsEn = `# Terms of use

## 1. What these terms cover
They say how Quorvi ("the service") may be used and what you and the service owe each other. They hold from the moment you accept them.

## 2. Your account
- One person has one account.
- You must be at least 14 years old.
- An account cannot be lent or sold. Whatever happens in it is its owner's responsibility.

## 3. Candy
1. **Star candy** is bought and does not expire.
2. **Bonus star candy** comes with purchases and events. It expires on the 15th of the month that is shown.
3. **Cotton candy** comes from watching adverts and expires at the time that is shown.
4. A vote uses cotton candy first, then bonus star candy, then star candy.

## 4. Voting
- A confirmed vote cannot be taken back.
- When the same vote reaches us more than once, candy is spent once.
- Votes cast by automatic programs are not counted, and their candy is not returned.

## 5. Refunds
Unused star candy can be refunded within seven days of the purchase. Bonus candy that came with it is taken back.

## 6. What is not allowed
We may remove posts that harass people, spread private details or advertise falsely, without notice. Whoever repeats it loses access.

## 7. Leaving
You can close your account in your profile at any time. All remaining candy is then gone.`

/**
 * The row of dashes makes the lines around it a Markdown table, with the line above as its header.
 * Each row needs its two cells, and a vertical bar inside a cell would split it. This document has
 * its own version, separate from the terms.
 */
const privacyKo = `# 개인정보 처리방침

## 1. 모으는 정보
| 언제 | 무엇을 |
|---|---|
| 가입할 때 | 이메일 주소, 로그인 제공자가 알려준 이름과 사진 |
| 이용하는 동안 | 투표와 캔디 내역, 쓴 글, 북마크 |
| 부정 이용을 막기 위해 | 기기 식별값, 접속 주소, 앱 버전 |
| 궁합을 볼 때 | 생년월일, 태어난 시각, 성별 (입력한 경우에만) |

## 2. 쓰는 곳
- 로그인과 투표 집계
- 캔디 구매와 환불
- 여러 계정으로 투표하는 일을 막는 데
- 문의에 답하는 데

## 3. 보관하는 기간
탈퇴하면 바로 지웁니다. 다만 결제 기록은 법에 따라 5년, 접속 기록은 3개월 동안 따로 보관합니다.

## 4. 다른 곳에 맡기는 일
결제, 광고, 오류 기록은 맡은 회사가 필요한 만큼만 처리합니다. 이용자의 동의 없이 그 밖의 곳에 넘기지 않습니다.

## 5. 이용자의 권리
내 정보에서 언제든 보고 고칠 수 있습니다. 지우거나 처리를 멈추고 싶으면 문의하기로 알려 주세요. 10일 안에 답합니다.`

/**
 * Matches the Korean policy in its five sections and in its periods: five years for payment
 * records, three months for access records and ten days for an answer. A period changed in one
 * language has to change in the other.
 */
const privacyEn = `# Privacy policy

## 1. What we collect
| When | What |
|---|---|
| At sign-up | Your e-mail address, and the name and picture that the sign-in provider tells us |
| While you use the service | Votes and candy, what you write, bookmarks |
| Against abuse | A device identifier, the network address, the app version |
| For compatibility readings | Date and time of birth and gender, only if you enter them |

## 2. What we use it for
- Signing you in and counting votes
- Candy purchases and refunds
- Keeping people from voting with several accounts
- Answering your questions

## 3. How long we keep it
We delete it when you leave. By law, payment records are kept apart for five years and access records for three months.

## 4. Who works for us
Payments, adverts and error reports are handled by companies that see only what they need. Nobody else gets your data without your consent.

## 5. Your rights
You can see and change your data in your profile at any time. To have it deleted, or to stop us from using it, write to us through the support page. We answer within ten days.`

/** The terms and the privacy policy, which users must accept before their first vote. */
export const policies = [
  { type: 'terms', language: 'ko', version: '1.2', content: termsKo },
  { type: 'terms', language: 'en', version: '1.2', content: termsEn },
  { type: 'privacy', language: 'ko', version: '1.1', content: privacyKo },
  { type: 'privacy', language: 'en', version: '1.1', content: privacyEn },
]
