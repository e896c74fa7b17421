import type { Component } from 'vue'
import type { ScreenName } from '../../../base/screens'
import { IconLighting, IconTemperature } from '../../../kit/icons/action-icons'
import { texts } from './texts'

interface Shortcut {
  /** The action that must be available at the location for the shortcut to appear. */
  action: 'temperature' | 'lighting'
  /** The label. Its untranslated English text is also sent to analytics. */
  text: string
  icon: Component
  screen: ScreenName
}

/** Shortcuts to the most common actions at the user's location. Add a row here for each new action page. */
export const shortcuts: readonly Shortcut[] = [
  { action: 'temperature', text: texts.temperature, icon: IconTemperature, screen: 'app.temperature' },
  { action: 'lighting', text: texts.lighting, icon: IconLighting, screen: 'app.lighting' },
]
