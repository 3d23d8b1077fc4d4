/** Where the bounds cross, as those of an empty list do, `max` holds. */
export const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value))

/** Never negative, unlike the remainder. */
export const modulo = (value: number, base: number): number => ((value % base) + base) % base
