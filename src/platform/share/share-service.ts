export interface Picture {
  readonly file: Blob
  readonly subject: string
  readonly text: string
}

export interface ShareService {
  /** False when the person closed the sheet. */
  share(this: void, picture: Picture): Promise<boolean>
  save(this: void, file: Blob, name: string): Promise<void>
}
