export interface Picture {
  readonly file: Blob
  readonly subject: string
  readonly text: string
}

export interface ShareService {
  /** Resolves to false if the user closes the share sheet. */
  share(this: void, picture: Picture): Promise<boolean>
  save(this: void, file: Blob, name: string): Promise<void>
}
