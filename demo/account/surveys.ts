import type { StatusReply } from '../../src/base/records/comfort'

/** Who is still asked for an opinion: one person, until they answer or wave it away. */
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
