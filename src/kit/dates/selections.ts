import type { Day } from '../../base/records/common'

interface Range {
  readonly start: Day | null
  readonly end: Day | null
}

/** The type of a date picker's value for each `selectionType`. */
export interface Selections {
  single: Day | null
  range: Range
  /** The days that the user has toggled, with their new state. All other days keep their initial state. */
  multi: Readonly<Record<Day, boolean>>
}
export type SelectionType = keyof Selections

interface Rule<Value> {
  choose: (value: Value, day: Day, wasChosenBefore: boolean) => Value
  /** Undefined if the value says nothing about the day, so that its initial state applies. */
  isChosen: (value: Value, day: Day) => boolean | undefined
  /** The first and last day of the selection. */
  span: (value: Value) => Range
}

const rules: { [Type in SelectionType]: Rule<Selections[Type]> } = {
  single: {
    choose: (_, day) => day,
    isChosen: (chosen, day) => day === chosen || undefined,
    span: chosen => ({ start: chosen, end: null }),
  },
  range: {
    choose({ start, end }, day) {
      if (!start || end) return { start: day, end: null }
      if (day === start) return { start: null, end: null }
      return day > start ? { start, end: day } : { start: day, end: start }
    },
    isChosen: ({ start, end }, day) => day === start || day === end || undefined,
    span: range => range,
  },
  multi: {
    choose: (touched, day, wasChosenBefore) => ({ ...touched, [day]: !(touched[day] ?? wasChosenBefore) }),
    isChosen: (touched, day) => touched[day],
    span: () => ({ start: null, end: null }),
  },
}

export const ruleOf = <Type extends SelectionType>(type: Type): Rule<Selections[Type]> => rules[type]
