/*
 * Holds a working copy of one theme beside the last saved copy and compares them to tell whether
 * anything would be lost. Saving puts the draft in the store, then waits for the write; if that
 * fails, the draft counts as dirty again. One discard check serves the store's guard, a change of
 * mode and the close request, and it may answer at once or by a promise.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { useT } from '../../i18n.tsx'
import { setMode } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import {
  closeThemeEditor,
  openThemeEditor,
  registerThemeEditorGuard,
  updatePresentationTheme,
} from '../../store/themes.ts'
import { notify } from '../../store/toasts.ts'
import { useDiscardQuestion } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { storedTheme } from './theme-actions.ts'
import { type ThemePatch, withFields } from './theme-draft.ts'

/** The life of one theme's draft: edits, saves, and every way by which it could be lost. */
export function useThemeDraft(opening: PresentationTheme) {
  const t = useT()
  const { id } = opening
  const [draft, setDraft] = useState(opening)
  const [baseline, setBaseline] = useState(opening)
  const [isNew, setIsNew] = useState(() => !storedTheme(id))
  // The store shows a theme at once, also one that could then not be written.
  const [refused, setRefused] = useState(false)
  // Kept apart from isNew, which turns false before the write has succeeded: after a failed first
  // write, the next good one still reports "created".
  const written = useRef(!isNew)
  const dirty = refused || JSON.stringify(draft) !== JSON.stringify(baseline)

  const isDirty = useRef(dirty)
  useLayoutEffect(() => {
    isDirty.current = dirty
  })
  const askToDiscard = useDiscardQuestion()
  const allowDiscard = useLatest(() => !isDirty.current || (askToDiscard() ?? false))
  useEffect(() => registerThemeEditorGuard(allowDiscard), [allowDiscard])

  useEffect(
    () =>
      useStore.subscribe((now, before) => {
        // A stored theme that has gone from the list closes its editor. A new one is not in the
        // store yet, so it must not count as gone.
        if (now.presentationThemes !== before.presentationThemes && !isNew && !storedTheme(id))
          closeThemeEditor()
        if (before.mode !== 'themes' || now.mode === 'themes') return
        const answer = allowDiscard()
        // The mode has already changed while the question is open, so a refusal switches back to
        // themes.
        if (answer instanceof Promise)
          void answer.then((discard) => (discard ? closeThemeEditor() : setMode('themes')))
      }),
    [id, isNew, allowDiscard],
  )

  async function save() {
    if (!isNew && !dirty) return
    const theme = { ...draft, name: draft.name.trim() }
    const writing = updatePresentationTheme(theme)
    // Goes on only if the store now holds this very object; otherwise the draft stays as it was,
    // unsaved.
    if (storedTheme(id) !== theme) return
    setDraft(theme)
    setBaseline(theme)
    setIsNew(false)
    setRefused(false)
    // Before the store asks the guard about going from "new" to this theme.
    isDirty.current = false
    openThemeEditor(id)
    if (!(await writing)) return setRefused(true)
    notify(t(written.current ? 'themes.saved' : 'themes.created'), 'success')
    written.current = true
  }

  return {
    draft,
    baseline,
    isNew,
    dirty,
    save,
    edit: (patch: ThemePatch) => setDraft((newest) => withFields(newest, patch)),
    askToClose: () => void Promise.resolve(allowDiscard()).then((allowed) => allowed && closeThemeEditor()),
  }
}
