import { defineConfig } from 'oxlint'
import { IMPORT_RULES } from './scripts/lib/import-rules.ts'

/**
 * `typeAware` has to stay on for the rules that need type information, such as
 * `no-misused-promises` and the `no-unsafe-*` family. In the Vitest rules, `expect*` lets helpers
 * with such names count as assertions, and `maxArgs: 2` allows `expect` a message beside its
 * value.
 */
export default defineConfig({
  plugins: ['typescript', 'react', 'unicorn', 'oxc', 'import', 'vitest', 'promise', 'jsx-a11y'],
  options: { typeAware: true },
  categories: { correctness: 'error', suspicious: 'error' },
  rules: {
    'unicorn/prefer-node-protocol': 'error',
    'typescript/no-misused-promises': 'error',
    'typescript/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
    'typescript/no-explicit-any': 'error',
    'typescript/no-unsafe-assignment': 'error',
    'typescript/no-unsafe-call': 'error',
    'typescript/no-unsafe-member-access': 'error',
    'react/rules-of-hooks': 'error',
    'import/no-cycle': 'error',
    'react/react-in-jsx-scope': 'off',
    'typescript/no-unsafe-type-assertion': 'off',
    'typescript/consistent-return': 'off',
    'import/no-unassigned-import': 'off',
    'unicorn/consistent-function-scoping': 'off',
    'unicorn/require-post-message-target-origin': 'off',
    'promise/always-return': 'off',
    'vitest/no-standalone-expect': ['error', { additionalTestBlockFunctions: ['test', 'test.for'] }],
    'vitest/expect-expect': ['error', { assertFunctionNames: ['expect', 'expect*'] }],
    'vitest/require-mock-type-parameters': 'off',
    'vitest/valid-expect': ['error', { maxArgs: 2 }],
    'jsx-a11y/prefer-tag-over-role': 'off',
    'jsx-a11y/media-has-caption': 'off',
  },
  overrides: IMPORT_RULES,
})
