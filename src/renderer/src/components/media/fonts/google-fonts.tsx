/*
 * Shows a searchable list of Google font families with a button to install each one that is not
 * installed yet. Opening the section triggers the catalogue request, and the answer decides
 * between a loading state, an offline notice and the list. Even offline, a typed name that passes
 * the family pattern can be added directly. A download's outcome goes through the shared reporting
 * functions, which update the installed fonts in the store, and that turns the row's button into a
 * badge.
 */
import { useEffect, useState } from 'react'
import { fold } from '#core/fold.ts'
import { FAMILY_RE, type GoogleFontEntry } from '#core/themes/custom-font.ts'
import { useT } from '../../../i18n.tsx'
import { useStore } from '../../../store/state.ts'
import { Badge, Button, Callout, FieldGroup, LoadingState } from '../../../ui/index.ts'
import { ListSearch } from '../../library/list-search.tsx'
import { FontRow } from './font-row.tsx'
import { reportAdd, reportRejection } from './report-add.ts'

const GOOGLE_SHOWN = 60

/** Nothing is asked of the network until `open`. A list is kept; a failure is tried again at the next opening. */
function useCatalog(open: boolean) {
  const [catalog, setCatalog] = useState<GoogleFontEntry[] | 'loading' | 'unreadable'>('loading')
  // Resets a failure while closed, so the next opening wants the list again. While open the
  // failure stays put, which prevents an endless loop of requests.
  if (!open && catalog === 'unreadable') setCatalog('loading')
  const wanted = open && catalog === 'loading'
  useEffect(() => {
    if (!wanted) return
    // Closing before the answer arrives drops that answer. The state is then still 'loading', so
    // the next opening asks again.
    let waiting = true
    void window.api
      .fontsGoogleCatalog()
      .catch(() => null)
      .then((entries) => waiting && setCatalog(entries ?? 'unreadable'))
    return () => void (waiting = false)
  }, [wanted])
  return catalog
}

export function GoogleFonts({ open }: { open: boolean }) {
  const t = useT()
  const catalog = useCatalog(open)
  const fonts = useStore((state) => state.customFonts)
  const [search, setSearch] = useState('')
  // Holds one family at a time: its button is busy, and the others are inactive until the download
  // settles.
  const [downloading, setDownloading] = useState<string | null>(null)
  // Must stay below the hooks, which have to run in the same order on each render.
  if (!open) return null

  async function add(family: string) {
    setDownloading(family)
    await window.api
      .fontsAddGoogle(family)
      .then(reportAdd, () => reportRejection({ name: family, reason: 'network' }))
    setDownloading(null)
  }
  const addButton = (family: string) => (
    <Button
      variant="outline"
      size="sm"
      busy={downloading === family}
      inactive={downloading !== null}
      onClick={() => void add(family)}
    >
      {t('settings.fontsAdd')}
    </Button>
  )

  function body() {
    const typed = search.trim()
    if (catalog === 'loading') return <LoadingState label={t('settings.fontsGoogleLoading')} />
    if (catalog === 'unreadable')
      return (
        <Callout role="status" action={FAMILY_RE.test(typed) && addButton(typed)}>
          {t('settings.fontsGoogleOffline')}
        </Callout>
      )

    const wanted = fold(typed)
    // Filtering comes before the cut, so a search also finds families beyond the first 60. An
    // empty search matches everything.
    const matches = catalog.filter(({ family }) => fold(family).includes(wanted)).slice(0, GOOGLE_SHOWN)
    if (matches.length === 0) return <p className="text-ink-3">{t('settings.fontsGoogleEmpty')}</p>
    // Compared in lower case, so an installed "LORA" marks the catalogue's "Lora".
    const installed = new Set(fonts.map(({ family }) => family.toLowerCase()))
    return (
      <ul
        aria-label={t('settings.fontsGoogle')}
        className="max-h-64 divide-y overflow-y-auto rounded-field border px-3"
      >
        {matches.map(({ family, styles }) => (
          <FontRow
            key={family}
            name={family}
            detail={t('settings.fontsStyles', { count: styles })}
            action={
              installed.has(family.toLowerCase()) ? (
                <Badge tone="brand" icon="check">
                  {t('settings.fontsInstalled')}
                </Badge>
              ) : (
                addButton(family)
              )
            }
          />
        ))}
      </ul>
    )
  }

  return (
    <FieldGroup title={t('settings.fontsGoogle')} description={t('settings.fontsGoogleHint')}>
      <ListSearch
        inputSize="default"
        value={search}
        onValueChange={setSearch}
        label={t('settings.fontsGoogleSearch')}
      />
      {body()}
    </FieldGroup>
  )
}
