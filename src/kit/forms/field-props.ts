/** What all fields take. Their value is a `v-model`. */
export interface FieldProps {
  /** The control's own, where somebody outside knows it. */
  id?: string
  name?: string
  label?: string
  /** False marks the field as optional; without it, nothing is said. */
  required?: boolean
  disabled?: boolean
  /** What is wrong with the value, in the user's language. */
  error?: string | null
  /** Read out with the field, never seen. */
  srInstructions?: string | null
}
