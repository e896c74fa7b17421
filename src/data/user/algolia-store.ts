/*
 * Holds the search credentials as nullable refs and refills all three from a reply whose keys may
 * be in snake_case or camelCase.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import type { WhoamiReply } from '../../base/records/session'

type AnyWhoamiReply = Partial<WhoamiReply> & {
  algoliaAppId?: string
  algoliaToken?: string
  algoliaMasterIndex?: string
}

/** Credentials for the hosted search index, taken from the whoami response. */
export const useAlgolia = defineStore('algolia', () => {
  const appId = ref<string | null>(null)
  const token = ref<string | null>(null)
  const masterIndex = ref<string | null>(null)

  function replace(reply: AnyWhoamiReply) {
    // A field missing under both names becomes null, so a new reply never leaves an old credential
    // behind. An empty string is kept.
    appId.value = reply.algolia_app_id ?? reply.algoliaAppId ?? null
    token.value = reply.algolia_token ?? reply.algoliaToken ?? null
    masterIndex.value = reply.algolia_master_index ?? reply.algoliaMasterIndex ?? null
  }
  return { appId, token, masterIndex, replace }
})
