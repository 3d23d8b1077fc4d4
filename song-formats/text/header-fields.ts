import { cleanLine } from '../clean.ts'

/** The "name=value" lines of a file. Of a repeated name the first value that is not empty holds. */
export class HeaderFields extends Map<string, string> {
  add(name: string, value: string): void {
    const field = name.trim().toLowerCase()
    if (!this.get(field)) this.set(field, value)
  }

  firstFilled(...names: string[]): string | undefined {
    return names.map((name) => cleanLine(this.get(name))).find(Boolean)
  }

  firstPresent(...names: string[]): string | undefined {
    return names.map((name) => this.get(name)).find((value) => value !== undefined)
  }
}
