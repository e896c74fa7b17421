interface AnyRule {
  /** How many requests the rule applies to. Defaults to 1; 0 means all requests until the next reset. */
  times?: number
}

/** Stub rules for upcoming requests. Rules with a limited count are used first, in the order they were added. */
export class RuleBook<Rule extends AnyRule> {
  #rules: { rule: Rule; left: number }[] = []

  add(rule: Rule): void {
    this.#rules.push({ rule, left: rule.times ?? 1 })
  }

  take(isMatch: (rule: Rule) => boolean): Rule | undefined {
    const matching = this.#rules.filter(({ rule }) => isMatch(rule))
    const next = matching.find(({ left }) => left > 0) ?? matching.at(-1)
    if (next?.left === 1) this.#rules.splice(this.#rules.indexOf(next), 1)
    else if (next?.left) next.left--
    return next?.rule
  }
}
