/** What only a guest has in the frame, in one file: logged-in customers need not load any of it at the start. */
export { default as GuestAppController } from './controllers/GuestAppController.vue'
export { default as HeaderRegistration } from './header/HeaderRegistration.vue'
