import { expect, test } from 'vitest'

import { withoutPrivateTexts } from './privacy'

const token = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIwMDAwIn0.L1CKs1hx10JTZqBBgnCfsihKcJ8d7dgm'

test.each([
  [`Bearer ${token} was refused`, 'Bearer … was refused'],
  ['No purchase for nkjgdmpo3ikfjbg1.AO-J1OxTZq_BBgnCfsihKcJ8d7', 'No purchase for …'],
  ['invalid input syntax for type date: "1999-13-01"', 'invalid input syntax for type date: …'],
  ['GET https://quorvi.test/artist?name=ilike.sora failed', 'GET https://quorvi.test/artist failed'],
  ['Somebody born 1999-12-01 at noon', 'Somebody born … at noon'],
  ['Unexpected token \'s\', ..."name": sora,"... is not valid JSON', 'Unreadable JSON'],
  ['Cannot coerce the result to a single JSON object', 'Cannot coerce the result to a single JSON object'],
  [
    'duplicate key value violates unique constraint "vote_item_request_users_vote_id_user_id_key"',
    'duplicate key value violates unique constraint "vote_item_request_users_vote_id_user_id_key"',
  ],
  [
    'Could not create `_VoteModel`.\nThere is a problem with "id".',
    'Could not create `_VoteModel`.\nThere is a problem with "id".',
  ],
])('%s', (text, clean) => expect(withoutPrivateTexts(text)).toBe(clean))
