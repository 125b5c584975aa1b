/*
 * Takes in a customer's passport photo, serves it back to that customer and hands in the
 * application that rests on it. The upload puts the bytes into the dossier and only an address
 * into the customer's form. Submitting looks for the photo in the dossier, so an upload has to
 * come first. Photo and form entry are set together and dropped together.
 */
import { randomUUID } from 'node:crypto'
import { Content, Refusal, type Call, type RouteCall } from '../area.ts'
import type { Customer } from '../customers.ts'
import { readForm } from '../http.ts'
import { change, checkMayApply, done, dossierOf, submitted } from './application.ts'

/** Ten megabytes, and room for the rest of the form. */
const maxUploadBytes = 10 * 1_048_576 + 4096

/**
 * First bytes in hex, two digits a byte: three bytes decide for JPEG, eight for PNG. A longer
 * signature would need more than the eight bytes that the upload compares.
 */
const signatures = [
  { type: 'image/jpeg', extension: 'jpg', start: 'ffd8ff' },
  { type: 'image/png', extension: 'png', start: '89504e470d0a1a0a' },
]

export function dropPhoto(customer: Customer): void {
  dossierOf(customer).photo = undefined
  change(customer, { form: null })
}

export const passportMutations = {
  'identification.deleteDoc': ({ customer, input }: Call<string>) => {
    if (input === 'PASSPORT') dropPhoto(customer)
    return done
  },

  'identification.submit': ({ customer }: Call) => {
    checkMayApply(customer)
    if (!dossierOf(customer).photo) throw new Refusal('NO_DOCUMENTS', { ru: 'Загрузите фото', en: 'Upload a photo' })
    change(customer, submitted)
    return done
  },
}

export const passportRoutes = {
  'POST /api-2/identification/upload/doc': async (call: RouteCall) => {
    const form = await readForm(call, maxUploadBytes)
    const { customer } = call
    checkMayApply(customer)
    const file = form.get('file')
    if (!(file instanceof File) || form.get('docType') !== 'PASSPORT') {
      throw new Refusal('WRONG_BODY', 'A form with "file" and the "docType" PASSPORT is expected.')
    }
    const bytes = Buffer.from(await file.arrayBuffer())
    // The kind comes from the content, not from the file's name or declared type. A file shorter
    // than its signature matches nothing and is refused.
    const kind = signatures.find(({ start }) => bytes.toString('hex', 0, 8).startsWith(start))
    if (!kind)
      throw new Refusal('WRONG_FILE_TYPE', { ru: 'Нужно фото в JPG или PNG', en: 'A JPG or PNG photo is needed' })

    const id = randomUUID()
    // The name is built from the detected kind, so the client's own file name never enters the
    // address; it is only echoed in the answer.
    const resultFileName = `passport.${kind.extension}`
    const src = `/identification/photo/${id}/${resultFileName}`
    // One photo is held at a time. The fresh id means that the address of a replaced photo answers
    // 404.
    dossierOf(customer).photo = { id, type: kind.type, bytes }
    change(customer, { form: { passport: { src, fileName: resultFileName, status: 'uploaded' } } })
    return { ...done, fileName: file.name, resultFileName }
  },

  'GET /api-2/identification/photo/:id/:name': ({ customer, params }: RouteCall) => {
    const { photo } = dossierOf(customer)
    // Only the id is compared, and only with this customer's own photo; the name at the end of the
    // path is not looked at.
    if (!photo || photo.id !== params['id']) return new Content('text/plain', 'There is no such photo.', 404)
    return new Content(photo.type, photo.bytes, 200, true)
  },
}
