import first from './pictures/1.svg'
import second from './pictures/2.svg'
import third from './pictures/3.svg'
import fourth from './pictures/4.svg'
import fifth from './pictures/5.svg'
import sixth from './pictures/6.svg'
import seventh from './pictures/7.svg'
import eighth from './pictures/8.svg'

export interface Prize {
  id: number
  /** Says what its picture shows. */
  text: string
}

/** No server knows of the wheel yet: its prizes, like its result, are the same for everybody. */
export const fixedPrizes: readonly Prize[] = [
  'Freebet',
  'Points',
  'Gift',
  'Free rounds',
  'Pile of points',
  'Cup',
  'T-shirt',
  'Bag of money',
].map((text, index) => ({ id: index + 1, text }))

const pictures = [first, second, third, fourth, fifth, sixth, seventh, eighth]

export const prizePicture = (index: number) => pictures[index % pictures.length]
