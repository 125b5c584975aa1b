/*
 * Loads the global styles, then starts the application.
 */
import './ui-kit/theme/global.css'
import { bootstrapApp } from './shell/boot/bootstrapApp'

bootstrapApp()
