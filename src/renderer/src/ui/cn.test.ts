/*
 * Pins how cn settles a clash between a component's own classes and those its caller adds: the
 * later class replaces an earlier one only when both set the same property. Text sizes and text
 * colours share a prefix, yet one must not remove the other.
 */
import { expect, test } from 'vitest'
import { cn } from './cn.ts'

// A replaced class gives up its place too: 'h-9 px-4' followed by 'h-8' leaves 'px-4 h-8'.
test.for([
  ['rounded-field', 'rounded-none', 'rounded-none'],
  ['rounded-lg', 'rounded-field', 'rounded-field'],
  ['shadow-soft', 'shadow-lift', 'shadow-lift'],
  ['shadow-xs', 'shadow-float', 'shadow-float'],
  ['text-ink', 'text-ink-2', 'text-ink-2'],
  ['text-sm', 'text-ink-2', 'text-sm text-ink-2'],
  ['bg-surface', 'bg-surface-2', 'bg-surface-2'],
  ['h-9 px-4', 'h-8', 'px-4 h-8'],
  ['text-[13px]', 'text-ink', 'text-[13px] text-ink'],
  ['text-caption', 'text-ink-3', 'text-caption text-ink-3'],
  ['text-ink', 'text-body', 'text-ink text-body'],
  ['text-body', 'text-caption', 'text-caption'],
  ['text-2xs text-ink-4', 'text-micro', 'text-ink-4 text-micro'],
  ['font-display font-semibold', 'font-brand', 'font-semibold font-brand'],
])('"%s" and then "%s" give "%s"', ([own, callers, merged]) => {
  expect(cn(own, callers)).toBe(merged)
})
