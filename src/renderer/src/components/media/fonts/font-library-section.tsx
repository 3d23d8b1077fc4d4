/*
 * Manages the fonts of the app: adds them from files or from Google Fonts, lists the added ones
 * with a delete button, and lists the bundled ones. The added fonts are read from the store, so
 * the list redraws when customFonts changes there. Adding files and deleting go through the
 * window's api, and the bundled list is a constant without any actions.
 */
import { useState } from 'react'
import { type CustomFont, customFontStack } from '#core/themes/custom-font.ts'
import { THEME_FONTS } from '#core/themes/theme-fonts.ts'
import { useT } from '../../../i18n.tsx'
import { setCustomFonts } from '../../../store/fonts.ts'
import { useStore } from '../../../store/state.ts'
import { reportFailure } from '../../../store/toasts.ts'
import { Badge, Button, FieldGroup, Icon, IconButton, useConfirm } from '../../../ui/index.ts'
import { useBusy } from '../../../utils/hooks/use-busy.ts'
import { confirmDelete } from '../../library/row-entries.ts'
import { FontRow } from './font-row.tsx'
import { GoogleFonts } from './google-fonts.tsx'
import { reportAdd } from './report-add.ts'

/**
 * An answer without a result is passed over in silence. The failure handler is the second argument
 * of then, so it covers a rejected call but not an error thrown by reportAdd.
 */
const addFiles = () =>
  window.api.fontsAddFiles().then(
    (result) => result && reportAdd(result),
    (error: unknown) => reportFailure('Failed to add fonts:', error, 'settings.fontsRejectedNotFont'),
  )

/**
 * One added font with its delete button. The family is drawn in its own font stack, and the number
 * of faces is shown as its count of styles.
 */
function AddedFont({ font: { id, family, category, source, faces } }: { font: CustomFont }) {
  const t = useT()
  const confirm = useConfirm()

  // Nothing is sent until the question is confirmed. The answer to the deletion goes straight to
  // setCustomFonts, so the row is not taken out by hand here; on a failure the store is not
  // touched and the row stays.
  async function remove() {
    if (!(await confirmDelete(t, confirm, family, t('settings.fontsDeleteMessage')))) return
    await window.api
      .fontDelete(id)
      .then(setCustomFonts, (error: unknown) => console.error('Failed to delete the font:', error))
  }

  return (
    <FontRow
      name={family}
      stack={customFontStack(family, category)}
      detail={
        <>
          {source === 'google' && <Badge>Google</Badge>}
          {t('settings.fontsStyles', { count: faces.length })}
        </>
      }
      action={
        <IconButton
          icon="trash"
          size="iconSm"
          label={t('confirm.deleteTitle', { name: family })}
          onClick={() => void remove()}
        />
      }
    />
  )
}

export function FontLibrarySection() {
  const t = useT()
  const fonts = useStore((state) => state.customFonts)
  // Busy lasts as long as the promise of addFiles, which includes the wait for its answer. The
  // button then swaps its upload icon for its busy state.
  const [adding, run] = useBusy()
  // The Google part is always rendered and gets this flag as its open prop, and the button reports
  // the same flag as expanded, so the two cannot disagree.
  const [googleOpen, setGoogleOpen] = useState(false)

  return (
    <div className="flex flex-col gap-6">
      <FieldGroup title={t('settings.fontsAddedTitle')} description={t('settings.fontsHint')}>
        <div className="flex flex-wrap gap-2">
          <Button variant="outline" size="sm" busy={adding} onClick={() => run(addFiles)}>
            {!adding && <Icon name="upload" size={14} />}
            {t('settings.fontsAddFile')}
          </Button>
          <Button
            variant="outline"
            size="sm"
            expanded={googleOpen}
            onClick={() => setGoogleOpen(!googleOpen)}
          >
            <Icon name="globe" size={14} />
            {t('settings.fontsGoogle')}
          </Button>
        </div>
        {fonts.length === 0 ? (
          <p className="text-ink-3">{t('settings.fontsNone')}</p>
        ) : (
          <ul aria-label={t('settings.fontsAddedTitle')} className="divide-y">
            {fonts.map((font) => (
              <AddedFont key={font.id} font={font} />
            ))}
          </ul>
        )}
      </FieldGroup>
      <GoogleFonts open={googleOpen} />
      <FieldGroup title={t('settings.fontsBundled')} description={t('settings.fontsBundledHint')}>
        <ul aria-label={t('settings.fontsBundled')} className="divide-y">
          {THEME_FONTS.map(({ slug, name, stack, italic }) => (
            <FontRow key={slug} name={name} stack={stack} detail={italic && t('settings.fontsWithItalic')} />
          ))}
        </ul>
      </FieldGroup>
    </div>
  )
}
