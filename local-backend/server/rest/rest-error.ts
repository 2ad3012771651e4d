import { HttpError } from '../http-error'

/** An error in PostgREST's format. */
export const restError = (
  status: number,
  code: string,
  message: string,
  details: string | null = null,
  hint: string | null = null,
): HttpError => new HttpError(status, { code, message, details, hint })
