/**
 * Defines the users offered by the sign-in simulator, which shows them in the order of the list
 * and returns the chosen entry as a whole.
 */
export interface Account {
  /**
   * Also the React key of the row, so it has to be unique in the list.
   */
  readonly email: string
  readonly name: string
  /**
   * A hint for the developer, shown in small print under the name.
   */
  readonly about?: string
}

/** Some of the users in the seed data of the local backend. */
export const accounts: readonly Account[] = [
  { email: 'rich@fans.test', name: '하루한곡', about: 'much candy, five artists' },
  { email: 'rich2@fans.test', name: '첫줄예매', about: 'much candy' },
  { email: 'poor@fans.test', name: '동전지갑', about: 'hardly any candy' },
  { email: 'longtime@fans.test', name: '열해째별', about: 'a long history' },
  { email: 'new@fans.test', name: '새로온별', about: 'has not accepted the terms' },
  { email: 'withdrawn@fans.test', name: '지난겨울', about: 'has withdrawn' },
  { email: 'returning@fans.test', name: '돌아온봄', about: 'withdrew 40 days ago and may come back' },
  { email: 'admin@fans.test', name: '쿼르비 운영팀', about: 'administrator' },
]
