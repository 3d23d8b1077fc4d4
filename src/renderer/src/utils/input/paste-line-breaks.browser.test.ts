/*
 * Sends a made-up paste through `pasteLineBreaks` on the document and reads what arrives in the
 * field.
 */
import { expect, onTestFinished, test } from 'vitest'
import { pasteLineBreaks } from './paste-line-breaks.ts'

test.each([
  ['textarea', 'One\nTwo\nThree'],
  ['input', 'One Two Three'],
])('the lines of a slide that is pasted into a %s stay apart', (tag, expected) => {
  document.addEventListener('paste', pasteLineBreaks)
  const field = document.body.appendChild(document.createElement(tag)) as HTMLInputElement
  onTestFinished(() => {
    document.removeEventListener('paste', pasteLineBreaks)
    field.remove()
  })
  // `insertText` goes to the focused field.
  field.focus()
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', 'One\vTwo\u2028Three')
  // A scripted paste inserts nothing by itself, so the value comes from the handler alone.
  field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  expect(field.value).toBe(expected)
})
