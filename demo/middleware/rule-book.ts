interface AnyRule {
  /** How many requests it catches: 1 unless given, 0 for all until the reset. */
  times?: number
}

/** What a test has prepared for requests to come. Rules for a number of requests go first, in order. */
export class RuleBook<Rule extends AnyRule> {
  #rules: { rule: Rule; left: number }[] = []

  add(rule: Rule): void {
    this.#rules.push({ rule, left: rule.times ?? 1 })
  }

  take(fits: (rule: Rule) => boolean): Rule | undefined {
    const fitting = this.#rules.filter(({ rule }) => fits(rule))
    const next = fitting.find(({ left }) => left > 0) ?? fitting.at(-1)
    if (next?.left === 1) this.#rules.splice(this.#rules.indexOf(next), 1)
    else if (next?.left) next.left--
    return next?.rule
  }
}
