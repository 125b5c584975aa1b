// Every device draws and sounds a little differently. Any change of these samples changes every visitor's id.
import { promiseTimeout } from '@/core/async'
import { FingerprintComponentValue as Value, type RawValue } from './FingerprintComponent'

export function readCanvas(): RawValue {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext?.('2d')
  if (!context) return Value.NotAvailable
  const text = 'how-does-it-work'
  context.font = "14px 'Arial'"
  context.textBaseline = 'alphabetic'
  context.fillStyle = '#f60'
  context.fillRect(125, 1, 62, 20)
  context.fillStyle = '#069'
  context.fillText(text, 2, 15)
  context.fillStyle = 'rgba(102, 204, 0, 0.7)'
  context.fillText(text, 4, 17)
  return [canvas.toDataURL()]
}

export function readWebgl(): RawValue {
  try {
    const context = document.createElement('canvas').getContext('webgl')
    if (!context) return Value.NotAvailable
    const info = context.getExtension('WEBGL_debug_renderer_info')
    const names =
      info &&
      [info.UNMASKED_VENDOR_WEBGL, info.UNMASKED_RENDERER_WEBGL].map((name) => String(context.getParameter(name)))
    // A page may hold only a few contexts.
    context.getExtension('WEBGL_lose_context')?.loseContext()
    return names ?? Value.NotAvailable
  } catch {
    return Value.Error
  }
}

export async function readAudio(): Promise<RawValue> {
  if (!window.OfflineAudioContext) return Value.NotAvailable
  let failure = Value.Error
  try {
    return await promiseTimeout({ promise: renderTone(), timeout: 1000, onTimeout: () => (failure = Value.Timeout) })
  } catch {
    return failure
  }
}

async function renderTone(): Promise<number> {
  const context = new OfflineAudioContext(1, 44_100, 44_100)
  const oscillator = new OscillatorNode(context, { type: 'triangle', frequency: 10_000 })
  const compressor = new DynamicsCompressorNode(context, {
    threshold: -50,
    knee: 40,
    ratio: 12,
    attack: 0,
    release: 0.25,
  })
  oscillator.connect(compressor).connect(context.destination)
  oscillator.start(0)
  const samples = (await context.startRendering()).getChannelData(0).subarray(4500, 5000)
  oscillator.disconnect()
  compressor.disconnect()
  return samples.reduce((sum, sample) => sum + Math.abs(sample), 0)
}
