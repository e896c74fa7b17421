import type { Component } from 'vue'
import type { ScreenName } from '../../../base/screens'
import { IconLighting, IconTemperature } from '../../../kit/icons/action-icons'
import { texts } from './texts'

interface Shortcut {
  /** What a place must offer. */
  action: 'temperature' | 'lighting'
  /** Analytics knows it by the English one. */
  text: string
  icon: Component
  screen: ScreenName
}

/** What people do most where they sit; a page that is built later adds its row. */
export const shortcuts: readonly Shortcut[] = [
  { action: 'temperature', text: texts.temperature, icon: IconTemperature, screen: 'app.temperature' },
  { action: 'lighting', text: texts.lighting, icon: IconLighting, screen: 'app.lighting' },
]
