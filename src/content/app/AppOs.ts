/** The phones that buttons and badges for downloads are made for. */
export enum AppOs {
  Ios = 'Ios',
  Android = 'Android',
}
