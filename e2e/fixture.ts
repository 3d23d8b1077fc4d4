import { test as base } from 'vitest'
import { type LaunchOptions, Program, removeDir, temporaryDir } from './program.ts'

interface Fixtures {
  /** The running program, with an empty library and two screens. */
  program: Program
  /** Starts the program. All launches of one test share `userDataDir`, so a second one is a restart. */
  launch: (options?: LaunchOptions) => Promise<Program>
  /** An empty directory until the first launch: the place to prepare a library. */
  userDataDir: string
}

/** Fails a test in which the main process or a page logged an error without `program.allowError`. */
export const test = base.extend<Fixtures>({
  // oxlint-disable-next-line no-empty-pattern -- Vitest reads a fixture's needs from this pattern
  userDataDir: async ({}, provide) => {
    const dir = temporaryDir()
    await provide(dir)
    removeDir(dir)
  },

  launch: async ({ userDataDir, task }, provide) => {
    const programs: Program[] = []
    await provide(async (options) => {
      const program = await Program.launch({ userDataDir, ...options })
      programs.push(program)
      return program
    })
    for (const program of programs) await program.close()

    if (task.result?.state === 'fail') console.log(programs.map(({ log }) => log).join('\n'))
    const errors = programs.flatMap((program) => program.unexpectedErrors())
    if (errors.length > 0)
      throw new Error(`The program logged errors that nobody expected:\n${errors.join('\n')}`)
  },

  program: async ({ launch }, provide) => provide(await launch()),
})
