import { ref } from 'vue'
import { dataWhenAvailable } from './promises'

/** While true, the first page has the network to itself. Whatever it can do without waits for `firstPageLoaded`. */
export const isFirstPageLoading = ref(false)

export const firstPageLoaded = dataWhenAvailable(() => !isFirstPageLoading.value)
