export interface Consent {
  /** The person has to be asked, and the form for that is there. */
  readonly isFormDue: boolean
  /** Also true after a refusal: the adverts then are impersonal, which their service sees to. */
  readonly canRequestAds: boolean
}

/** The form in which people say whether adverts may know them. */
export interface ConsentForm {
  /** What holds for this person, by where they are and what they have said before. */
  state(this: void): Promise<Consent>
  /** Answers when the person has closed it. */
  show(this: void): Promise<Consent>
  /** Forgets what the person has said. */
  reset(this: void): Promise<void>
}
