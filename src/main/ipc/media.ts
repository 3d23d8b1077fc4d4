/*
 * Lets the window choose files in the system dialog and add them to the media or font library, and
 * list, read and delete what is there. `pickPaths` opens the dialog for every kind of file, and
 * `pickMedia` builds on it to register what was chosen. Handlers that use a library wait for the
 * storage first, while picking a PDF only reads the chosen file. A font change that was started is
 * followed by a broadcast to the outputs, whether it succeeds or not.
 */
import { isMediaHash } from '#core/ids.ts'
import { MEDIA_KINDS, type MediaKind, type MediaRecord } from '#core/library/media.ts'
import { FONT_LIMITS } from '#core/limits.ts'
import { asRecord, isOneOf, matches, trimmedText } from '#core/parse.ts'
import { FAMILY_RE, FONT_EXTENSIONS } from '#core/themes/custom-font.ts'
import type { MessageKey } from '#i18n/index.ts'
import type { MainContext } from '../context.ts'
import { imageBytesExt, MEDIA_EXTENSIONS } from '../media/file-types.ts'
import { logMediaFailure } from '../media/log.ts'
import { readPdf } from '../media/read-pdf.ts'
import { assertId, assertMediaHash } from '../security/guards.ts'
import { messageOf } from '../support/message-of.ts'

type Context = Pick<
  MainContext,
  'handle' | 'storageReady' | 'showOpen' | 'mainT' | 'repo' | 'media' | 'fonts'
> & {
  /**
   * Narrowed to the one method that is used, so a plain object with just that method will do.
   */
  readonly controller: Pick<MainContext['controller'], 'isMediaInUse'>
  readonly outputs: Pick<MainContext['outputs'], 'broadcast'>
}

const MAX_IMAGE_NAME = 200
const MAX_FONT_FILES = 4 * FONT_LIMITS.faces

/**
 * The `satisfies` clause demands an entry for each media kind and a known message key for each
 * text, so a new kind does not compile until it has its texts here.
 */
const DIALOGS = {
  image: { one: 'dialogs.pickImage', several: 'dialogs.pickImages', filter: 'dialogs.filterImages' },
  video: { one: 'dialogs.pickVideo', several: 'dialogs.pickVideos', filter: 'dialogs.filterVideos' },
  audio: { one: 'dialogs.pickAudio', several: 'dialogs.pickAudio', filter: 'dialogs.filterAudio' },
  pdf: { one: 'dialogs.pickPdf', several: 'dialogs.pickPdf', filter: 'dialogs.filterPdf' },
  font: { one: 'dialogs.pickFonts', several: 'dialogs.pickFonts', filter: 'dialogs.filterFonts' },
} satisfies Record<MediaKind | 'pdf' | 'font', Record<string, MessageKey>>

/**
 * Has the same keys as `DIALOGS`, so `pickPaths` can look up texts and extensions with one type.
 */
const EXTENSIONS = { ...MEDIA_EXTENSIONS, pdf: ['pdf'], font: FONT_EXTENSIONS }

type Selection = 'one' | 'several'

/** None when the dialog was cancelled. */
async function pickPaths(ctx: Context, type: keyof typeof DIALOGS, selection: Selection): Promise<string[]> {
  const t = ctx.mainT()
  const { canceled, filePaths } = await ctx.showOpen({
    title: t(DIALOGS[type][selection]),
    multiple: selection === 'several',
    filters: [{ name: t(DIALOGS[type].filter), extensions: EXTENSIONS[type] }],
  })
  return canceled ? [] : filePaths
}

async function pickMedia(ctx: Context, kind: unknown, selection: Selection): Promise<MediaRecord[]> {
  // Comes before the dialog opens and narrows `kind`. The types "pdf" and "font" have dialogs too,
  // but are no media kinds and fail here.
  if (!isOneOf(MEDIA_KINDS, kind)) throw new Error('Invalid media type')
  await ctx.storageReady
  const records: MediaRecord[] = []
  const paths = await pickPaths(ctx, kind, selection)
  // Registers one file after the other, so the answer keeps the order of the choice. A file that
  // fails is logged and the rest still follow.
  for (const path of paths) {
    try {
      records.push(await ctx.media.register(path))
    } catch (error) {
      logMediaFailure('register failed', path, error)
    }
  }
  // An empty answer means Cancel, and the window would say nothing of a full disk.
  if (paths.length > 0 && records.length === 0) throw new Error('No file could be added')
  // Files of another kind stay in the library and are only left out of the answer. If an image is
  // chosen when videos were asked for, the answer is empty without an error.
  return records.filter((record) => record.kind === kind)
}

function registerMediaChannels(ctx: Context): void {
  // Null stands both for Cancel and for a file of another kind.
  ctx.handle('pick-media-file', async (kind) => (await pickMedia(ctx, kind, 'one'))[0] ?? null)
  ctx.handle('pick-media-files', (kind) => pickMedia(ctx, kind, 'several'))

  ctx.handle('get-media', async (hash) => {
    await ctx.storageReady
    return isMediaHash(hash) ? ctx.repo.getMedia(hash) : null
  })

  ctx.handle('media-list', async () => {
    await ctx.storageReady
    return ctx.media.list()
  })

  ctx.handle('media-delete', async (raw) => {
    const hash = assertMediaHash(raw)
    await ctx.storageReady
    // No await lies between the check and the call to delete, so the show cannot take up the file
    // in between.
    return ctx.controller.isMediaInUse(hash) ? { ok: false, reason: 'in-use' } : ctx.media.delete(hash)
  })

  ctx.handle('pick-pdf', async () => {
    const [path] = await pickPaths(ctx, 'pdf', 'one')
    return path ? readPdf(path) : null
  })

  ctx.handle('media-register-image', async (image) => {
    await ctx.storageReady
    const { name, bytes } = asRecord(image)
    // The type is judged by the bytes alone, and the name plays no part in it. A plain array of
    // numbers is refused as well.
    if (!(bytes instanceof Uint8Array) || !imageBytesExt(bytes)) throw new Error('Invalid image')
    return ctx.media.registerImageBytes(bytes, trimmedText(name, MAX_IMAGE_NAME) || 'image')
  })
}

function registerFontChannels(ctx: Context): void {
  /** Also after a failure: the files before the one that failed are in the library. */
  const thenTellOutputs = <T>(change: Promise<T>) => change.finally(() => ctx.outputs.broadcast())

  ctx.handle('fonts-get', async () => {
    await ctx.storageReady
    return ctx.fonts.list()
  })

  ctx.handle('fonts-add-files', async () => {
    await ctx.storageReady
    const paths = await pickPaths(ctx, 'font', 'several')
    // Paths beyond the limit are dropped before the library sees them, so they do not appear among
    // the rejected files either. Null means Cancel and sends no broadcast.
    return paths.length > 0 ? thenTellOutputs(ctx.fonts.addFiles(paths.slice(0, MAX_FONT_FILES))) : null
  })

  ctx.handle('fonts-google-catalog', async () => {
    await ctx.storageReady
    // A failed fetch becomes null and a line in the log, so the window gets an answer and not a
    // rejection.
    return ctx.fonts.catalog().catch((error: unknown) => {
      console.warn('[fonts] The catalogue could not be fetched:', messageOf(error))
      return null
    })
  })

  ctx.handle('fonts-add-google', async (family) => {
    // The pattern is tested before the name goes to the library, so a family such as `Lora"`
    // causes no request.
    if (!matches(FAMILY_RE, family)) throw new Error('Invalid font family')
    await ctx.storageReady
    return thenTellOutputs(ctx.fonts.addGoogle(family))
  })

  ctx.handle('font-delete', async (id) => {
    await ctx.storageReady
    return thenTellOutputs(ctx.fonts.delete(assertId(id, 'font id')))
  })
}

export function registerMediaIpc(ctx: Context): void {
  registerMediaChannels(ctx)
  registerFontChannels(ctx)
}
