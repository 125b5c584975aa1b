export { default } from '../VEmpty.vue'
