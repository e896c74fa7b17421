import type { ListedUser } from './lookups-api'

/** The first letter can match thousands of users, who would take seconds to render. */
const LIMIT = 100

/** Finds the first users with `searchText` in any field of their record, as options for a people list. */
export function matchUsers(users: readonly ListedUser[], searchText: string) {
  const term = searchText.toLowerCase()
  const matches = users.flatMap((user, index) => {
    if (!Object.values(user).some(value => String(value).toLowerCase().includes(term))) return []
    return { id: String(index), name: user.name, email: typeof user.email === 'string' ? user.email : '', user }
  })
  return matches.slice(0, LIMIT)
}
