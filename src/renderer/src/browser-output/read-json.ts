import { asRecord, type UnknownRecord } from '#core/parse.ts'

/** Empty for anything but the JSON text of a record. */
export function readJsonRecord(text: string): UnknownRecord {
  try {
    return asRecord(JSON.parse(text))
  } catch {
    return {}
  }
}
