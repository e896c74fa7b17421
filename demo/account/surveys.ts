import type { StatusReply } from '../../src/base/records/comfort'

/** Tracks which users still have a survey due. Initially only Eve does, until she submits or dismisses it. */
class Surveys {
  #due = new Set(['eve'])

  stateFor(userName: string): NonNullable<StatusReply['surveys']> {
    return { show_validation_survey: this.#due.has(userName), post_validation_survey_url: '' }
  }

  close(userName: string): void {
    this.#due.delete(userName)
  }
}

export const createSurveys = () => new Surveys()
