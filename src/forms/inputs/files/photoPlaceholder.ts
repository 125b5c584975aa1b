export enum PhotoPlaceholderDirection {
  Vertical = 'vertical',
  Horizontal = 'horizontal',
}

export interface PhotoPlaceholderProps {
  direction?: PhotoPlaceholderDirection | undefined
  /** The name of one of the kit's general pictures: "passport-placeholder.png". */
  imageSrc?: string | undefined
}
