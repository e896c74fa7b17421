import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Separate from the lazily loaded Work.com store, because the router's guard needs it from the start. */
export const useWorkdotcomSignIn = defineStore('workdotcomSignIn', () => ({ loggedIn: ref(false) }))
