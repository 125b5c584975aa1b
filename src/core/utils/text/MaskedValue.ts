export enum MaskSymbol {
  DEFAULT = '*',
  BULL = '•',
  ZERO = '0',
}

/** The server writes any of these hundred signs for a character that it hides; both sides must know the same ones. */
export const hiddenCharacterMarkers =
  '一右雨円王音下火花貝学気九休玉金空月犬見五口校左三山子四糸字耳七車手十出女小上森人水正生青夕石赤千川' +
  '先早草足村大男竹中虫町天田土二日入年白八百文木本名目立力林六引羽雲園遠何科夏家歌画回会海絵外角楽活間'

const marker = new RegExp(`[${hiddenCharacterMarkers}]`, 'g')

/** A string in which the server has hidden some characters, such as the middle of a phone number. */
export class MaskedValue {
  private readonly value: string
  private readonly symbol: string

  constructor(value: string, { symbol = MaskSymbol.DEFAULT }: { symbol?: string } = {}) {
    this.value = value
    this.symbol = symbol
  }

  toDecodedString(): string {
    return this.value.replace(marker, () => this.symbol)
  }
}
