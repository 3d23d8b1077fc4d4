/*
 * Adapts the program's repository, controller, running order and asset stores to the functions the
 * LAN server calls. The entries read the context when they are called, not when the object is
 * built, so answers follow later changes to the show, the settings and the language. The caller
 * supplies the clock and the two callbacks that the return type leaves out.
 */
import { join } from 'node:path'
import { localeFromAcceptLanguage } from '#core/locale.ts'
import { MAX_REMOTE_VERSES } from '#core/remote/command.ts'
import type { MainContext } from '../context.ts'
import { translatedStageLabels } from '../outputs/stage-labels.ts'
import type { RemoteDeps } from './deps.ts'
import { outputAssetFile, readOutputPage } from './output-page.ts'
import { lanPages } from './pages.ts'
import { resolveRemoteRef } from './resolve-ref.ts'

/** A few milliseconds of reading and serialising. */
const SONGS_PER_SLICE = 100

export interface BuiltFolders {
  rendererDir: string
  lanDir: string
}

export type ServedContext = Pick<
  MainContext,
  'repo' | 'controller' | 'runningOrder' | 'mainLocale' | 'mainT'
> & {
  readonly media: Pick<MainContext['media'], 'resolve'>
  readonly fonts: Pick<MainContext['fonts'], 'resolve'>
}

/** What the LAN server reads of the program. It never runs before the library is open. */
export function programDeps(
  ctx: ServedContext,
  { rendererDir, lanDir }: BuiltFolders,
): Omit<RemoteDeps, 'now' | 'onCommand' | 'onDevicesChanged'> {
  const lanPage = lanPages(lanDir)
  const localeFor = (header: string | undefined) => localeFromAcceptLanguage(header) ?? ctx.mainLocale()

  return {
    getState: () => ctx.controller.state(),
    getItems: ctx.runningOrder,

    listSongs: () => ctx.repo.songSlices(SONGS_PER_SLICE),
    // Copied field by field, so that whatever else a macro record holds stays out of the answer.
    listMacros: () => ctx.repo.listMacros().map(({ id, name, color }) => ({ id, name, color })),
    listBibles: () => ctx.repo.listBibles(),
    bibleSelection: () => ctx.repo.getAppSettings().bibles,
    getBibleBooks: (id) => ctx.repo.getBibleBooks(id),
    getBibleChapter: (id, book, chapter) => ctx.repo.getBibleChapter(id, book, chapter),
    // A Bible without an outline ends the lookup before anything is parsed, and a passage found is
    // cut to MAX_REMOTE_VERSES.
    resolveBibleRef(id, query) {
      const outline = ctx.repo.getBibleOutline(id)
      return outline && resolveRemoteRef(outline, query, MAX_REMOTE_VERSES)
    },

    findDevice: (tokenHash) => ctx.repo.findDeviceByTokenHash(tokenHash),
    addDevice: (...device) => ctx.repo.addDevice(...device),
    touchDevice: (id, ip) => ctx.repo.touchDevice(id, ip),

    // The Accept-Language header picks the language of a page. When it yields none, the program's
    // main locale is used.
    renderPage: (header) => lanPage('remote', localeFor(header)),
    renderStagePage: (header) => lanPage('stage', localeFor(header)),
    uiFontFile: () => join(lanDir, 'ui-font.woff2'),

    // The labels are translated again at each request, so a reloaded page shows the language the
    // program has by then.
    outputPage: () => readOutputPage(rendererDir, translatedStageLabels(ctx.mainT())),
    outputAsset: (file) => outputAssetFile(rendererDir, file),
    mediaFile: (hash) => ctx.media.resolve(hash),
    fontFile: (hash) => ctx.fonts.resolve(hash),
  }
}
