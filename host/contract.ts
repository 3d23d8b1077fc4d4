import type { EventEmitter } from 'node:events'

/** Any part of one of Electron's interfaces. `Own` names the members that deal in the host's own classes. */
export type PartOf<T, Own extends keyof T = never> = Partial<Omit<T, keyof EventEmitter | Own>>

/** Promises, JSON and the bundler ask every object for these. */
const PROBED = new Set(['then', 'toJSON', '__esModule'])

/** Makes asking for a member that the object lacks an error that says so. */
export function strict<T extends object>(name: string, object: T): T {
  const inherited = new Proxy(Object.getPrototypeOf(object) as object, {
    get(target, key, receiver): unknown {
      if (typeof key === 'symbol' || key in target || PROBED.has(key))
        return Reflect.get(target, key, receiver)
      throw new Error(`${name}.${key} is not part of the host runtime: add it in host/`)
    },
  })
  return Object.setPrototypeOf(object, inherited) as T
}

export function createEvent(details?: object) {
  const event = {
    ...details,
    defaultPrevented: false,
    preventDefault: (): void => void (event.defaultPrevented = true),
  }
  return event
}

/** Emits an event; false when a listener prevented it. */
export function allows(emitter: EventEmitter, name: string, ...args: unknown[]): boolean {
  const event = createEvent()
  emitter.emit(name, event, ...args)
  return !event.defaultPrevented
}

/** For calls that a browser has no equivalent of, and for failures that another path reports. */
export function ignore(): void {}
