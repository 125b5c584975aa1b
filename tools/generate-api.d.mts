/** Writes `generated` from the schema and the documents of a folder, else of src/api; throws when a document does not fit. */
export function generateApi(folder?: string): void
