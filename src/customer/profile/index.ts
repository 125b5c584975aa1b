export { useUserNavigationStore } from './navigation/userNavigation.store'
