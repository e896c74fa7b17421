/** The states of a control that the gallery shows side by side, with their labels. */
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

/** Extends every hover, active and focus rule to `data-state` containers, so that all states can be shown at once. */
export function drawForcedStates() {
  const done = new WeakSet<CSSStyleSheet>()
  const draw = () => {
    for (const sheet of document.styleSheets) {
      if (!done.has(sheet)) addTwins(sheet.cssRules)
      done.add(sheet)
    }
  }
  draw()
  // Also covers styles that are hot-reloaded or arrive with a lazily loaded chunk.
  new MutationObserver(draw).observe(document.head, { childList: true, subtree: true, characterData: true })
}
