/** The colour that stands for any CSS value in the platform's picker, which takes only #rrggbb. */
export function toHex(value: string): string {
  const long = /#[\da-f]{6}\b/i.exec(value)?.[0]
  if (long) return long.toLowerCase()

  const short = /#[\da-f]{3}\b/i.exec(value)?.[0]
  if (short) return short.toLowerCase().replace(/\w/g, '$&$&')

  const channels = /rgba?\(\s*(\d{1,3})[\s,]+(\d{1,3})[\s,]+(\d{1,3})/i.exec(value)?.slice(1) ?? [
    '0',
    '0',
    '0',
  ]
  return `#${channels.map((channel) => Math.min(255, Number(channel)).toString(16).padStart(2, '0')).join('')}`
}
