/*
 * Checks the form validators against tables of accepted and rejected input, chiefly at the edges
 * of their rules.
 */
import { expect, test } from 'vitest'
import { multiEmail, mustEscape, validateEmail, validateRequired } from './validation'

test.each([
  [[], false],
  [undefined, false],
  ['  ', false],
  ['""', false],
  [['a'], true],
  [0, true],
  [false, true],
])('%j counts as filled: %s', (value, filled) => expect(validateRequired(value)).toBe(filled))

// Quotes allow spaces and "@" before the last "@"; the final domain part needs two characters.
test.each([
  ['Ada.King@birch.test', true],
  ['"Ada @ home"@birch.test', true],
  ['ada@birch.t', false],
  ['ada@birch', false],
  ['ada..king@birch.test', false],
  ['ada king@birch.test', false],
  ['ada@king@birch.test', false],
])('%s is an e-mail address: %s', (address, valid) => expect(validateEmail(address)).toBe(valid))

// A trailing comma leaves an empty address, which invalidates the entire list. 65 characters are
// one too many before the "@".
test.each([
  ['', []],
  ['ada@birch.test, grace@birch.test', ['ada@birch.test', 'grace@birch.test']],
  ['ada@birch.test,', undefined],
  [`${'a'.repeat(65)}@birch.test`, undefined],
])('multiEmail parses %j as %j', (text, addresses) => expect(multiEmail(text)).toEqual(addresses))

// A lone "<" is no markup without a later ">".
test.each([
  ['See birch.test, 2 < 3', false],
  ['See https://birch.test', true],
  ['A <B>bold</B> word', true],
  ['Mailto:ada@birch.test', true],
])('%s has markup or links: %s', (text, has) => expect(mustEscape(text)).toBe(has))
