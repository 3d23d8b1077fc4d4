import type { Locale } from '#core/locale.ts'
import { type MessagePath, withFallback } from './message-tree.ts'
import en from './messages/en.json' with { type: 'json' }
import es from './messages/es.json' with { type: 'json' }
import fr from './messages/fr.json' with { type: 'json' }
import it from './messages/it.json' with { type: 'json' }
import ptBR from './messages/pt-BR.json' with { type: 'json' }
import ptPT from './messages/pt-PT.json' with { type: 'json' }

/** English is the source of the keys, of their order and of the arguments of every message. */
export type Messages = typeof en
export type MessageKey = MessagePath<Messages>

/** The files as they are written. */
export const CATALOGUES: Readonly<Record<Locale, object>> = { it, en, es, fr, 'pt-BR': ptBR, 'pt-PT': ptPT }

const merged: Partial<Record<Locale, Messages>> = {}
const mergedTree = (locale: Locale): Messages => (merged[locale] ??= withFallback(en, CATALOGUES[locale]))

/** Every locale with exactly the English keys. A process pays only for the languages that it reads. */
export const MESSAGES: Readonly<Record<Locale, Messages>> = {
  get it() {
    return mergedTree('it')
  },
  en,
  get es() {
    return mergedTree('es')
  },
  get fr() {
    return mergedTree('fr')
  },
  get 'pt-BR'() {
    return mergedTree('pt-BR')
  },
  get 'pt-PT'() {
    return mergedTree('pt-PT')
  },
}
