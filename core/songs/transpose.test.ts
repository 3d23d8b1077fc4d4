/*
 * Checks how chord names move by semitones, how the transpose steps wrap, and how song lines find
 * their chords in a sheet by their words.
 */
import { expect, test } from 'vitest'
import { chordLinesByLyric, chordsForLines } from './chord-sheet.ts'
import { stepTranspose, transposeChord } from './transpose.ts'

// A moved A is "Bb" when alone but "A#" as the bass under G, because the new root decides the
// spelling of a bass without an accidental.
test.each([
  [2, 'G Bb F#m7 Bb/D La Hm Ré7 Am/x N.C. C6/9', 'A C G#m7 C/E Si C#m Mi7 Bm/x N.C. D6/9'],
  [2, 'Dodim Do- La- Faaug Soladd9 Fadd9 Faug', 'Redim Re- Si- Solaug Laadd9 Gadd9 Gaug'],
  [1, 'G A F C/E D/F# G/C E/C Mi/Do F#/A', 'Ab Bb F# C#/F Eb/G Ab/Db F/Db Fa/Reb G/A#'],
  [-2, 'C Db C# Sib Ab G#', 'Bb B B Lab Gb F#'],
  [0, 'H Ré', 'H Ré'],
])('chords moved by %i: %s', (semitones, chords, moved) => {
  expect(chords.split(' ').map((chord) => transposeChord(chord, semitones))).toEqual(moved.split(' '))
})

test('the steps go round at both ends', () => {
  // There are 23 settings from -11 to 11, so one step past 11 lands on -11.
  expect([stepTranspose(11, 1), stepTranspose(-11, -1), stepTranspose(1, -1)]).toEqual([-11, 11, 0])
})

test('a line gets the chords of the first sheet line with its words', () => {
  const sheet = chordLinesByLyric(
    '{c: [E]Amazing grace}\r# [E]Слава\r\n[G] [C]\n [G]Ama[C]zing grâce \n[D]Amazing grace\n[A]Слава\nplain',
  )
  // Null marks a single line without chords; when no line finds any, the whole result is
  // undefined.
  expect(chordsForLines(['amazing, Grace!', 'слава', 'plain', ''], sheet, 2)).toEqual([
    '[A]Ama[D]zing grâce',
    '[B]Слава',
    null,
    null,
  ])
  expect(chordsForLines(['c Amazing grace'], sheet)).toBeUndefined()
})
