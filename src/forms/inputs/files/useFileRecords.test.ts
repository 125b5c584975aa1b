/*
 * Checks the list of chosen files behind an input: its limit, its previews, changes that overlap,
 * and images that cannot be read. `begin` makes a fresh list for a test and collects the positions
 * it reports, while `breakNextRead` spoils a single read, so that later ones work again.
 */
import { expect, it, vi } from 'vitest'
import { defaultFileTypes } from '../../core/values/file'
import { useFileRecords } from './useFileRecords'

const filesNamed = (...names: string[]) => names.map((name) => new File(['content'], name))

function begin(max = Infinity) {
  const changes: number[] = []
  const list = useFileRecords({ max, fileTypes: defaultFileTypes }, (index) => changes.push(index))
  return {
    ...list,
    changes,
    names: () => list.filesRecords.value.map(({ name }) => name),
    recordAt: (index: number) => list.filesRecords.value[index]!,
  }
}

function breakNextRead() {
  // A plain function, not an arrow, so that `this` is the reader. The event is sent by hand and
  // `reader.error` stays null, which leads to the "Unknown FileReader error" expected below.
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementationOnce(function (this: FileReader) {
    this.dispatchEvent(new Event('error'))
  })
}

it('reads images only, and keeps the first files when there are too many', async () => {
  const list = begin(2)
  await list.handleFileList(filesNamed('a.JPG', 'b.pdf', 'c.pdf'))
  // The list is full with two files, so d.pdf is ignored and reports no position.
  await list.handleFileList(filesNamed('d.pdf'))
  expect(list.names()).toEqual(['a.JPG', 'b.pdf'])
  expect(list.changes).toEqual([0, 1])
  expect(list.recordAt(0).base64String).toMatch(/^data:/)
  expect(list.recordAt(1).base64String).toBe('')
})

it('changes the file that was meant when changes overlap', async () => {
  const list = begin()
  await list.handleFileList(filesNamed('a.pdf', 'b.pdf', 'c.pdf'))
  // The records are taken before anything changes, since the changes name their files by record.
  const [a, b, c] = [list.recordAt(0), list.recordAt(1), list.recordAt(2)]
  const [x, y, z] = filesNamed('x.png', 'y.png', 'z.png') as [File, File, File]
  // In turn, a b c becomes a b c x, then b c x, then b y x, then y x. The last change finds b gone
  // and does nothing.
  await Promise.all([
    list.handleFileList([x]),
    list.deleteFile(a),
    list.replaceFile(y, c),
    list.deleteFile(b),
    list.replaceFile(z, b),
  ])
  expect(list.names()).toEqual(['y.png', 'x.png'])
})

it('keeps nothing of a choice with an unreadable image, and goes on working', async () => {
  const list = begin()
  breakNextRead()
  await expect(list.handleFileList(filesNamed('a.pdf', 'b.png'))).rejects.toMatchObject({
    code: { code: 'FILE_READER_ERROR' },
    originalError: { message: 'Unknown FileReader error' },
  })
  await list.handleFileList(filesNamed('c.png'))
  expect(list.names()).toEqual(['c.png'])
  // Though a.pdf needed no reading, it was not reported either: position 0 is that of c.png.
  expect(list.changes).toEqual([0])
})

it('drops the old file when its replacement cannot be read', async () => {
  const list = begin()
  await list.handleFileList(filesNamed('a.pdf', 'b.pdf'))
  breakNextRead()
  await expect(list.replaceFile(new File([], 'x.png'), list.recordAt(0))).rejects.toThrow('FILE_READER_ERROR')
  expect(list.names()).toEqual(['b.pdf'])
})
