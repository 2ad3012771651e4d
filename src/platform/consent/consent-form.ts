export interface Consent {
  /** Consent is required, and the form is available. */
  readonly isFormDue: boolean
  /** Also true if the user has declined: then the ad service only shows non-personalised ads. */
  readonly canRequestAds: boolean
}

/** The form that asks for consent to personalised ads. */
export interface ConsentForm {
  /** Depends on the user's country and on an earlier choice. */
  state(this: void): Promise<Consent>
  /** Resolves when the user has closed the form. */
  show(this: void): Promise<Consent>
  /** Deletes the user's choice. */
  reset(this: void): Promise<void>
}
