export { default } from '../VCmsContent.vue'
