import type { ListedUser } from './lookups-api'

/** Finds the users with `searchText` in any field of their record, and converts them to options for a people list. */
export function matchUsers(users: readonly ListedUser[], searchText: string) {
  const term = searchText.toLowerCase()
  return users.flatMap((user, index) => {
    if (!Object.values(user).some(value => String(value).toLowerCase().includes(term))) return []
    return { id: String(index), name: user.name, email: typeof user.email === 'string' ? user.email : '', user }
  })
}
