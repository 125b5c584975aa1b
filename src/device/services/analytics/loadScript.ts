/**
 * Appends an async script to the head and settles with its load or error event; a failed element
 * is removed before the rejection.
 */
export function loadScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.async = true
    script.addEventListener('load', () => resolve())
    script.addEventListener('error', () => {
      script.remove()
      reject(new Error(`The script ${address} does not load.`))
    })
    script.src = address
    document.head.append(script)
  })
}
