/**
 * `make`, run once for each list of books and remembered while that list is in use.
 * A loaded Bible is never changed in place, so nothing has to be invalidated.
 */
export function oncePerBooks<Books extends object, Value>(make: (books: Books) => Value) {
  const made = new WeakMap<Books, Value>()
  return (books: Books): Value => {
    const value = made.get(books) ?? make(books)
    made.set(books, value)
    return value
  }
}
