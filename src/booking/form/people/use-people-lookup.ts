import { looseObject, fallback, string } from 'valibot'
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { request } from '../../../base/http'
import { id, listOf, parseReply } from '../../../base/parse-reply'
import type { Id } from '../../../base/records/common'
import { createRequestGuard } from '../../../base/request-guard'
import { debounce } from '../../../base/utils/function-utils'

export interface Person {
  id: Id
  name: string
  email: string
}

const TYPING_PAUSE = 300

const text = fallback(string(), '')
const userLookup = looseObject({
  status: text,
  result: listOf(looseObject({ id, firstname: text, lastname: text, email: string() })),
})

/** Searches the users at `path`. A response whose status is not "success" counts as an empty list. */
export async function fetchPeople(path: string, searchText = '', allUsers = false): Promise<Person[]> {
  const query = `search_text=${encodeURIComponent(searchText)}${allUsers ? '&all_users=1' : ''}`
  const { status, result } = parseReply(userLookup, await request('json', 'GET', `${path}?${query}`))
  if (status !== 'success') return []
  return result.map(({ id, firstname, lastname, email }) => ({ id, name: `${firstname} ${lastname}`.trim(), email }))
}

/** Searches at once, and again after each pause in typing. A failed or stale search leaves `people` unchanged. */
export function usePeopleLookup(search: (text: string) => Promise<Person[]>) {
  const searchInput = ref('')
  /** Undefined until the first response. */
  const people = shallowRef<readonly Person[]>()
  const beginRequest = createRequestGuard()

  async function lookUp() {
    const isNewest = beginRequest()
    const found = await search(searchInput.value).catch(() => undefined)
    if (found && isNewest()) people.value = found
  }

  const lookUpLater = debounce(() => void lookUp(), TYPING_PAUSE)
  watch(searchInput, () => lookUpLater())
  onScopeDispose(lookUpLater.cancel)
  void lookUp()
  return { searchInput, people }
}
