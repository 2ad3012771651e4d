import type { Database } from '../server/database'
import { seedArtists } from './artists'
import { seedCandy } from './candy'
import { seedCommunity } from './community'
import { seedGalleries } from './galleries'
import { seedHelp } from './help'
import { seedOperation } from './operation'
import { seedPeople, seedWithdrawals } from './people'
import { seedReadings } from './readings'
import { seedRewards } from './rewards'
import { seedStore } from './store'
import { seedSupport } from './support'
import { seedVotes } from './votes'

export { seedLargeVote } from './votes'

/** A small world that looks as if it had been there for half a year. All of its times count from now. */
export async function seed(database: Database): Promise<void> {
  await seedArtists(database)
  await seedPeople(database)
  await seedRewards(database)
  await seedVotes(database)
  await seedStore(database)
  await seedCandy(database)
  await seedOperation(database)
  await seedHelp(database)
  await seedCommunity(database)
  await seedSupport(database)
  await seedReadings(database)
  await seedGalleries(database)
  await seedWithdrawals(database)
  // What people add gets numbers far from those above.
  await database.rows(`select setval(pg_get_serial_sequence(quote_ident(table_name), column_name), 100000)
    from information_schema.columns where table_schema = 'public' and is_identity = 'YES'`)
}
