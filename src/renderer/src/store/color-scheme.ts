import { useStore } from './state.ts'

/** Keeps the page in the store's colour scheme, and in the system's for as long as that is the choice. */
export function followUiTheme(): void {
  const systemIsLight = matchMedia('(prefers-color-scheme: light)')
  const apply = () => {
    const { uiTheme } = useStore.getState()
    const system = systemIsLight.matches ? 'light' : 'dark'
    document.documentElement.dataset.theme = uiTheme === 'system' ? system : uiTheme
  }
  apply()
  systemIsLight.addEventListener('change', apply)
  useStore.subscribe((state, before) => {
    if (state.uiTheme !== before.uiTheme) apply()
  })
}
