/** What only a logged-in customer has in the frame, in one file: guests need not load any of it. */
export { default as AuthorizedAppController } from './controllers/AuthorizedAppController.vue'
export { default as CustomerCompanions } from './controllers/CustomerCompanions.vue'
export { default as HeaderProfile } from './header/HeaderProfile.vue'
