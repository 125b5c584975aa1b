import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, type Area } from '../area.ts'
import { issueCaptchaAnswer } from '../entrance/captcha.ts'
import { backendFolder } from '../demo.ts'

/** Pages that the client shows in frames; in the real world other companies serve them. */
export default {
  routes: {
    'GET /iframe-widgets/captcha': ({ world }) => {
      const page = readFileSync(join(backendFolder, 'widgets/captcha.html'), 'utf8')
      return new Content('text/html; charset=utf-8', page.replace('{answer}', issueCaptchaAnswer(world)))
    },
    'GET /iframe-widgets/:name': () => new Content('text/plain', 'There is no such widget.', 404),
  },
} satisfies Area
