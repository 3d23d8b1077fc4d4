/*
 * Builds both pages from a stand-alone script and reads their embedded texts back, to check that
 * translations are whole and that hostile characters cannot break the markup.
 */
import { expect, test } from 'vitest'
import { LOCALES, translator } from '#i18n/index.ts'
import { remoteHtml, stageHtml } from './pages.ts'

/**
 * The "$&" would be expanded if the script were joined in by a string replacement.
 */
const BUILT = { script: 'run("$&")', style: '' }
const textsOf = (html: string): unknown => JSON.parse(/id="texts">(.*?)<\/script>/.exec(html)?.[1] ?? '')

test.for(LOCALES)('both pages are translated whole into %s', (locale) => {
  const [remote = '', stage = ''] = [remoteHtml, stageHtml].map((html) =>
    html(translator(locale), locale, BUILT),
  )
  expect(remote + stage).not.toMatch(/(remote|remoteStage|itemType|biblePicker)\.\w/)
  expect(textsOf(remote)).toMatchObject({
    slides: {
      one: expect.stringMatching(/^__N__ /) as string,
      other: expect.stringMatching(/^__N__ /) as string,
    },
    added: expect.stringContaining('__T__') as string,
  })
  expect(textsOf(stage)).toMatchObject({ timerOf: expect.stringMatching(/__N__.*__T__/) as string })
})

test('no text can end or break the page around it', () => {
  const text = '</title></script><!--\u2028$&'
  const html = remoteHtml(() => text, 'en', BUILT)
  // Just the page's own tags may match: one title end, then the ends of the texts and of the code.
  expect(html.match(/<\/script>|<\/title>|<!--|\u2028\$&"/g)).toEqual(['</title>', '</script>', '</script>'])
  expect(html).toContain(BUILT.script)
  expect(textsOf(html.replace('\u2028', ''))).toMatchObject({ title: text })
})
