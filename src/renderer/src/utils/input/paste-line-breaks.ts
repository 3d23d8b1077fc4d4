/** PowerPoint and Word break a line within a paragraph with these, and the browser would show a box in their place. */
const OTHER_BREAKS = /[\v\u2028\u2029]/g

/** A document's listener. Lyrics are mostly pasted from old slides. */
export function pasteLineBreaks(event: ClipboardEvent): void {
  const text = event.clipboardData?.getData('text/plain') ?? ''
  const broken = text.replace(OTHER_BREAKS, '\n')
  if (
    broken === text ||
    !(event.target instanceof HTMLTextAreaElement || event.target instanceof HTMLInputElement)
  )
    return
  event.preventDefault()
  // Unlike a new value, it can be undone, and keeps to the field's greatest length.
  document.execCommand('insertText', false, broken)
}
