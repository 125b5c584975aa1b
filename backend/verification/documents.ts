/*
 * Announces which documents may be uploaded and takes the uploads. A file is checked for its kind,
 * size and name, then compared with what the customer has already sent, and only after that is it
 * recorded and the verification moved on. A fault in the file comes back as a code in
 * `uploadResult`, while a form without its parts is thrown as a Refusal. The query and the check
 * read the same table of formats, so the limits announced are the limits applied.
 */
import { createHash } from 'node:crypto'
import { Refusal, type Call, type RouteCall } from '../area.ts'
import { readForm } from '../http.ts'
import { caseOf } from './state.ts'

/** The size in megabytes, and how such a file begins, in hexadecimal. */
const formats = new Map([
  ['jpg', { megabytes: 5, start: /^ffd8ff/ }],
  ['jpeg', { megabytes: 5, start: /^ffd8ff/ }],
  ['png', { megabytes: 5, start: /^89504e47/ }],
  ['pdf', { megabytes: 10, start: /^25504446/ }],
  ['mp4', { megabytes: 20, start: /^.{8}66747970/ }],
])
/** Well above every limit, so that a file that is too large gets the answer that says so. */
const maxBodyBytes = 100_000_000
/**
 * Counted per case, which a new demand empties.
 */
const mostDocuments = 20

const reasons = [
  { id: 9, localizedName: { ru: 'Подтверждение личности', en: 'Proof of identity' } },
  { id: 2, localizedName: { ru: 'Смена кошелька', en: 'Change of wallet' } },
  { id: 3, localizedName: { ru: 'Смена почты', en: 'Change of email' } },
  { id: 4, localizedName: { ru: 'Смена номера телефона', en: 'Change of phone number' } },
  { id: 7, localizedName: { ru: 'Другое', en: 'Something else' } },
]

/** A file of such a name, as in "terminate.png", gets this answer. */
export const statusesByName = [
  'ERROR',
  'SIZE_LIMIT',
  'MAX_FILES_LIMIT',
  'INVALID_FORMAT',
  'INVALID_FORMAT_SIMPLEID',
  'TERMINATE',
  'FILES_LIMIT_AT_ONCE',
]

/**
 * The sizes travel as JSON inside a string: '{"jpg":5,"jpeg":5,"png":5,"pdf":10,"mp4":20}'.
 */
export const documentQueries = {
  'customer.getDocVerifyData': ({ say }: Call) => ({
    verifyData: {
      supportedFormats: [...formats.keys()],
      maxExtensionSize: JSON.stringify(
        Object.fromEntries([...formats].map(([name, { megabytes }]) => [name, megabytes])),
      ),
      maxFilesNumber: 3,
      documentReasons: say(reasons),
    },
  }),
}

/**
 * The name comes last, so "terminate.png" must be a real PNG within its limit to get 'TERMINATE'.
 */
function findFault(name: string, bytes: Buffer): string | undefined {
  // "Scan.PDF" gives "pdf"; a name without a dot is looked up whole.
  const format = formats.get(name.split('.').at(-1)?.toLowerCase() ?? '')
  // Eight bytes make sixteen hexadecimal digits, just what the longest pattern, that of mp4,
  // needs. An unknown ending has no format and fails here too.
  if (!format?.start.test(bytes.toString('hex', 0, 8))) return 'INVALID_FORMAT'
  // Decimal megabytes: a PNG of 5,000,000 bytes passes, one byte more does not.
  if (bytes.length > format.megabytes * 1_000_000) return 'SIZE_LIMIT'
  // The dot keeps 'INVALID_FORMAT' from catching "invalid_format_simpleid.png".
  return statusesByName.find((status) => name.toUpperCase().startsWith(`${status}.`))
}

export const documentRoutes = {
  'POST /api-2/account/upload/doc': async (call: RouteCall) => {
    const form = await readForm(call, maxBodyBytes)
    const { customer } = call
    const file = form.get('file')
    const reason = reasons.find(({ id }) => String(id) === form.get('reason'))?.localizedName.en
    if (!(file instanceof File) || !reason)
      throw new Refusal('WRONG_BODY', 'A form with "file" and "reason" is expected.')

    const answer = (uploadResult: string) => ({ result: 'OK', uploadResult })
    const bytes = Buffer.from(await file.arrayBuffer())
    const fault = findFault(file.name, bytes)
    if (fault) return answer(fault)

    const { documents } = caseOf(customer)
    const digest = createHash('sha256').update(bytes).digest('hex')
    // Compared by content, so a renamed copy is found as well, even when the case is full.
    if (documents.some((known) => known.digest === digest)) return answer('FILE_EXISTS')
    if (documents.length >= mostDocuments) return answer('MAX_FILES_LIMIT')
    documents.push({ name: file.name, reason, digest })
    if (customer.data['verificationType'] === 'INTERNAL') customer.data['verificationStatus'] = 'IN_PROCESS'
    if (customer.identification.identificationStatus === 'DOCUMENTS_REQUESTED') {
      customer.identification.identificationStatus = 'SUSPENDED'
    }
    return answer('OK')
  },
}
