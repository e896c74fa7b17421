import { fetchPeople } from '../../form/people/use-people-lookup'

/** Searches the people of the user's organization. `allUsers` lifts the server's limit on the number of results. */
export const getUsers = (searchText = '', allUsers = false) =>
  fetchPeople('/organization/my/users/', searchText, allUsers)
