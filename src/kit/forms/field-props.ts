/** The props shared by all form fields. The value is bound with `v-model`. */
export interface FieldProps {
  /** The control's element id. Generated if omitted. */
  id?: string
  name?: string
  label?: string
  /** Follows the label for screen readers only, to tell fields with the same label apart. */
  srLabelContext?: string
  /** False labels the field as optional; undefined adds no label. */
  required?: boolean
  disabled?: boolean
  /** The validation message, already translated. */
  error?: string | null
  /** The validation message's element id. Generated if omitted. */
  errorId?: string
  /** Instructions for screen readers only. */
  srInstructions?: string | null
}
