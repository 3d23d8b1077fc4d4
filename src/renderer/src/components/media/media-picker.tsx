/*
 * Shows the chosen image or video of an editor field with its name, and buttons to choose, change
 * or remove it. Choosing waits for the store to deliver a media record, then hands its hash to the
 * owner. The component holds no file itself: what it shows follows from the `hash` it is given.
 */
import { type MessageKey, useT } from '../../i18n.tsx'
import { pickMedia } from '../../store/media.ts'
import { Button, cn, Icon, IconButton } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { useMediaName } from '../../utils/library/media.ts'
import { MediaThumb, type PictureKind } from './media-thumb.tsx'

/**
 * 'choose' is used while the field is empty and 'change' once it has a hash. `satisfies` makes a
 * new picture kind without labels a compile error.
 */
const PICK_LABEL = {
  image: { choose: 'themeEditor.chooseImage', change: 'themeEditor.changeImage' },
  video: { choose: 'themeEditor.chooseVideo', change: 'themeEditor.changeVideo' },
} satisfies Record<PictureKind, Record<string, MessageKey>>

interface MediaPickerProps {
  kind: PictureKind
  /**
   * Null and undefined both mean that the field has no file.
   */
  hash?: string | null | undefined
  onPicked: (hash: string) => void
  /** Without it the file can be changed but not removed. */
  onRemove?: () => void
}

/** The file of one field of an editor. It is copied into the library; the field keeps only its hash. */
export function MediaPicker({ kind, hash, onPicked, onRemove }: MediaPickerProps) {
  const t = useT()
  // Can be empty; the text then falls back to the "no media" label, and the tooltip is left off.
  const name = useMediaName(hash)
  const [busy, run] = useBusy()
  // Copying a video takes a while, and the editor's draft moves on meanwhile.
  const handOver = useLatest(onPicked)

  async function pick() {
    const record = await pickMedia(kind)
    // Without a record the field keeps the file it had.
    if (record) handOver(record.hash)
  }

  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
      <div className="flex min-w-0 flex-1 basis-60 items-center gap-3">
        <MediaThumb
          kind={kind}
          hash={hash}
          alt={t('themeEditor.backgroundPreview')}
          className="w-18 shrink-0 rounded-inner"
        />
        <div className="min-w-0">
          <p
            title={name || undefined}
            className={cn(hash ? 'truncate font-semibold text-ink' : 'text-ink-3')}
          >
            {name || t('themeEditor.noMedia')}
          </p>
          {kind === 'video' && <p className="text-2xs text-ink-3">{t('themeEditor.videoHint')}</p>}
        </div>
      </div>
      <div className="flex items-center gap-1">
        <Button variant="outline" size="sm" busy={busy} onClick={() => run(pick)}>
          {!busy && <Icon name="upload" size={14} />}
          {t(PICK_LABEL[kind][hash ? 'change' : 'choose'])}
        </Button>
        {hash && onRemove && (
          <IconButton icon="trash" size="sm" label={t('common.remove')} onClick={() => onRemove()} />
        )}
      </div>
    </div>
  )
}
