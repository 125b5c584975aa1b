/** Writes `generated` from the schema and the documents of src/api; throws when a document does not fit the schema. */
export function generateApi(api?: string): void
/** The generated code as one module, to be loaded in place of generated/index.ts. */
export function joinApi(api?: string): string
