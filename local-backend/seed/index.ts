import type { Database } from '../server/database'
import { seedArtists } from './artists'
import { seedCandy } from './candy'
import { seedCommunity } from './community'
import { seedGalleries } from './galleries'
import { seedHelp } from './help'
import { seedOperation } from './operation'
import { seedReadings } from './readings'
import { seedRewards } from './rewards'
import { seedStore } from './store'
import { seedSupport } from './support'
import { seedUsers, seedWithdrawals } from './users'
import { seedVotes } from './votes'

export { seedLargeVote } from './votes'

/** Inserts test data that looks like half a year of use. All times are relative to now. */
export async function seed(database: Database): Promise<void> {
  await seedArtists(database)
  await seedUsers(database)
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
  // New rows get ids far above the seeded ones, which leaves room for more seeds.
  await database.rows(`select setval(pg_get_serial_sequence(quote_ident(table_name), column_name), 100000)
    from information_schema.columns where table_schema = 'public' and is_identity = 'YES'`)
}
