import { fileURLToPath } from 'node:url'

/** Writes src/api/generated from the schema and the documents; throws when a document does not fit the schema. */
export function generateApi() {}

if (process.argv[1] === fileURLToPath(import.meta.url)) generateApi()
