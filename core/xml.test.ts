/*
 * Checks that text and undeclared expansions come out as written, that a missing element reads as
 * empty text, and that bad documents throw.
 */
import { expect, test } from 'vitest'
import { childElement, childElements, nodeText, parseXml } from './xml.ts'

test('keeps text as written and expands no declared entity', () => {
  const root = parseXml(
    '\n<?xml version="1.0"?><!DOCTYPE a [<!ENTITY e "x">]><a><n> 007</n><n>&#233;<i>&e;</i><![CDATA[<]]></n></a>',
  )
  expect(childElements(root, 'n').map(nodeText)).toEqual([' 007', 'é&e;<'])
  expect(nodeText(childElement(root, 'missing'))).toBe('')
})

test.each(['', '<a><b>cut', '<a>this & that</a>'])('refuses %j', (text) => {
  // The pattern demands a message that is not empty.
  expect(() => parseXml(text)).toThrow(/./)
})
