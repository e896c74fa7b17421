/** What a control can go through; the gallery shows one of each beside the others. */
export const stateNames = {
  rest: 'Rest',
  hovered: 'Hover',
  pressed: 'Pressed',
  focused: 'Focus',
  disabled: 'Disabled',
  busy: 'Loading',
  wrong: 'Error',
  empty: 'Empty',
  german: 'German',
} as const

export type ControlState = keyof typeof stateNames

const pressable = ':is(a[href], button, input, select, textarea, summary, [tabindex])'
const forced: [pseudoClass: RegExp, twin: string][] = [
  [/:hover/g, ':is([data-state=hovered] *)'],
  [/:active/g, ':is([data-state=pressed] *)'],
  [/:focus-within/g, ':is([data-state=focused] *)'],
  [/:focus(-visible)?/g, `:is([data-state=focused] ${pressable})`],
]

function addTwins(rules: CSSRuleList) {
  for (const rule of rules) {
    if (rule instanceof CSSStyleRule) {
      const twin = forced.reduce(
        (selector, [pseudoClass, name]) => selector.replace(pseudoClass, name),
        rule.selectorText,
      )
      if (twin !== rule.selectorText) rule.selectorText += `, ${twin}`
    } else if (rule instanceof CSSGroupingRule) addTwins(rule.cssRules)
  }
}

/** A page has one pointer and one focus, so every style for them also holds for what stands under their name. */
export function drawForcedStates() {
  const done = new WeakSet<CSSStyleSheet>()
  const draw = () => {
    for (const sheet of document.styleSheets) {
      if (!done.has(sheet)) addTwins(sheet.cssRules)
      done.add(sheet)
    }
  }
  draw()
  // Styles that change while somebody works on them, or come with a part that loads later.
  new MutationObserver(draw).observe(document.head, { childList: true, subtree: true, characterData: true })
}
