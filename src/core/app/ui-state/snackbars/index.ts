export type { Snackbar } from './snackbar'
export { useSnackbarsStore } from './snackbars.store'
export { useSnackBarRoomStore } from './snackBarRoom.store'
