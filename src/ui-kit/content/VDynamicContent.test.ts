/*
 * Feeds markup to the component and compares what is drawn, mostly through tables of input and
 * expected result. `draw` mounts a text and returns once the components named in it have loaded.
 * The tests cover what is dropped from a text, how tags and live values are drawn, and which
 * events are passed on. The last one writes odd values into the properties of each placeable
 * component.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { standInPhone } from '@/device/testing/standInPhone'
import { allPlaceablesLoaded, findPlaceable, loadPlaceable, placeableNames } from './renderer/placeables'
import VDynamicContent from './VDynamicContent.vue'

beforeEach(() => void standInPhone())
afterEach(resetEventsBus)

type Props = InstanceType<typeof VDynamicContent>['$props']

/**
 * `provided` supplies injected values such as `cmsData`, which the expressions inside a text can
 * read.
 */
async function draw(content: string, props: Props = {}, provided: Record<string, unknown> = {}) {
  const text = mount(VDynamicContent, { props: { content, ...props }, global: { provide: provided } })
  // Components load asynchronously; the tick afterwards lets Vue put them into the page.
  await allPlaceablesLoaded()
  await nextTick()
  // A function, so that each call reads the current markup. Comment nodes and style scope
  // attributes are removed, which leaves the expected strings independent of them.
  const html = () => text.element.innerHTML.replace(/<!--.*?-->| data-v-\w+=""/g, '')
  return { text, html }
}

const kitButton = (label: string) =>
  `<button class="button" type="button"><span class="button__label">${label}</span></button>`
/**
 * Links whose address was dropped still carry this, as they do not lead to a page of the
 * application.
 */
const rel = 'rel="noopener noreferrer"'
/**
 * Image addresses that start with a single slash are completed with this host, also within
 * `srcset` and `style`. Links such as `/b` stay as written.
 */
const server = 'https://a.test'

describe('of a hostile or careless text', () => {
  // Elements that run or load something go together with their content, and the trailing letter in
  // many rows proves that the rest of the text survives. A form loses its frame and input but
  // keeps its button, reduced to a plain one. A bound attribute wins over a written one, so the
  // frame with an `https` address and a bound `http` one disappears.
  it.each([
    // Elements that run, load or send something.
    ['<script>alert(1)</script><SCRIPT src="//x.test/x.js"></SCRIPT><p>a</p>', '<p>a</p>'],
    ['<style>*{display:none}</style><sTyLe>a</sTyLe>b', 'b'],
    ['<iframe srcdoc="<script>alert(1)</script>"></iframe>a', 'a'],
    ['<iframe src="http://x.test"></iframe><iframe SRC="javascript:alert(1)"></iframe>a', 'a'],
    ['<iframe src="https://x.test" :SRC="\'http://x.test\'"></iframe>', ''],
    ['<iframe src="https://x.test/v" name="a" onload="alert(1)"></iframe>', '<iframe src="https://x.test/v"></iframe>'],
    ['<object data="x.swf">a</object><embed src="x.swf"><applet code="x"></applet>b', 'b'],
    ['<base href="https://x.test/"><meta http-equiv="refresh" content="0;url=//x.test"><link rel="stylesheet">a', 'a'],
    [
      '<form action="https://x.test"><input name="pin"><button formaction="//x.test">a</button></form>',
      '<button type="button">a</button>',
    ],
    ['<html><head><title>a</title></head><body onload="alert(1)"><p>b</p></body></html>', '<p>b</p>'],
    ['<svg><script>alert(1)</script><animate attributeName="href" values="javascript:alert(1)"/></svg>', '<svg></svg>'],
    ['<math><mtext><img src=x onerror=alert(1)></mtext></math>a', 'a'],
    ['<noscript><p title="</noscript><img src=x onerror=alert(1)>">', ''],
    ['<component is="script">alert(1)</component>', '<component>alert(1)</component>'],

    // Attributes that run, or that the framework would take for properties and instructions.
    ['<img src="a.png" onerror="alert(1)" onError="alert(1)" OnLoad="alert(1)">', '<img src="a.png">'],
    ['<p innerHTML="<img>" .innerHTML="<img>" :innerHTML="\'<img>\'" ^onclick="alert(1)" v-html="x">a</p>', '<p>a</p>'],
    ['<p :onclick="\'alert(1)\'" v-on:click="alert(1)" @vnode-mounted="$emit(\'close\')">a</p>', '<p>a</p>'],
    ['<p key="a" ref="b" is="c" slot="d" name="getElementById" contenteditable>a</p>', '<p>a</p>'],
    ['<p :title="alert(1)" :class="cmsData.constructor.name" @click="alert(1)">a</p>', '<p>a</p>'],
    ['<p "><a<b x"y=1>a', '<p>a</p>'],

    // Addresses, written or bound.
    ['<a href="javascript:alert(1)">a</a>', `<a ${rel}>a</a>`],
    ['<a href=" java&#10;script&colon;alert(1)">a</a>', `<a ${rel}>a</a>`],
    ['<A HREF="JAVASCRIPT:alert(1)">a</A>', `<a ${rel}>a</a>`],
    ['<a :href="\'javascript:alert(1)\'">a</a>', `<a ${rel}>a</a>`],
    ['<a :href="cmsData.bad">a</a><img :src="cmsData.bad">', `<a ${rel}>a</a><img>`],
    ['<a href="intent://scan/#Intent;end">a</a>', `<a ${rel}>a</a>`],
    ['<img src="data:text/html,x" srcset="a.png 1x, javascript:x 2x">', '<img>'],
    [
      '<img src="/a.png" srcset="/a.png 1x, //cdn.test/b.png 2x"><p style="background: url(\'/b.png\')">a</p><a href="/b">b</a>',
      `<img src="${server}/a.png" srcset="${server}/a.png 1x, //cdn.test/b.png 2x"><p style="background: url(&quot;${server}/b.png&quot;);">a</p><a href="/b">b</a>`,
    ],

    // Components.
    ['<Button tag="script" label="alert(1)"/>', kitButton('alert(1)')],
    [
      '<Button tag="a" href="javascript:alert(1)" label="a"/>',
      '<a class="button"><span class="button__label">a</span></a>',
    ],
    ['<Button label="a" innerHTML="<img>" onclick="alert(1)" :is="\'script\'" to="/x"/>', kitButton('a')],

    // Values.
    ['{{ alert(1) }}{{ IconName.constructor }}{{ cmsData.__proto__ }}{{ cmsData.act }}a', 'a'],
    ['{{ cmsData.markup }}', '&lt;img src=x onerror=alert(1)&gt;'],
    ['&lt;script&gt;{{ 1 &lt; 2 }}', '&lt;script&gt;'],
  ])('%s leaves %s', async (content, expected) => {
    // One row tries to emit `close` from a lifecycle hook, so the listener must stay uncalled for
    // every row.
    const close = vi.fn()
    // `act` would draw `acted` if functions were called; naming it in an expression must leave
    // nothing.
    const cmsData = { bad: 'javascript:alert(1)', markup: '<img src=x onerror=alert(1)>', act: () => 'acted' }
    const { html } = await draw(content, { onClose: close }, { cmsData })
    expect(html()).toBe(expected)
    expect(close).not.toHaveBeenCalled()
  })

  it('draws one that is nested without end', async () => {
    // The tags are never closed, so each `<b>` lies within the one before it. Handling them with
    // one nested call per level could exhaust the stack.
    const { text } = await draw(`${'<b>'.repeat(20_000)}deep`)
    expect(text.text()).toBe('deep')
  })
})

describe('draws', () => {
  // Case decides: `Button` is the kit's component, `button` the plain element. `v-card` also finds
  // the component, but `V-Card` does not and is drawn as an ordinary element. A property may be
  // written `is-short` or `isShort`, and without a value it counts as true.
  it.each([
    ['<Button label="A"/><button>b</button>', ['button.button', 'button']],
    ['<v-card title="a"></v-card><V-Card></V-Card><brand/>', ['div.card', 'v-card', 'img.brand']],
    [
      '<VCard/><VBrand is-short/><Brand isShort></Brand>',
      ['div.card', 'img.brand.brand--short', 'img.brand.brand--short'],
    ],
    ['<P>a<BR>b</P><Foreign>c</Foreign>', ['p', 'foreign']],
    ['<VIcon :name="IconName.ARROW" size="size-16" class="a" :class="\'b\'"/>', ['svg.icon.icon--size-size-16.a.b']],
    [
      '<p class="a" :class="cmsData.kind" :hidden="cmsData.yes"></p><i :hidden="cmsData.no"></i>',
      ['p.a.late[hidden]', 'i:not([hidden])'],
    ],
  ])('%s as %j', async (content, selectors) => {
    const { text } = await draw(content, {}, { cmsData: { kind: 'late', yes: true, no: false } })
    // Children are matched to selectors by index, and comparing whole arrays also fails when their
    // number differs.
    expect([...text.element.children].map((element, index) => element.matches(selectors[index]!))).toEqual(
      selectors.map(() => true),
    )
  })

  it('content in the places of a component', async () => {
    const { text } = await draw(
      '<TextSlotPlaceholder text="Pay {sum} now"><template #sum><b>5</b></template></TextSlotPlaceholder>',
    )
    expect(text.text()).toBe('Pay 5 now')
    expect(text.get('b').text()).toBe('5')
  })

  it('what its values are worth now: translations arrive late, and pages change their data', async () => {
    vi.useFakeTimers()
    stubOperations({ getTranslations: () => ({ translations: [{ key: 'LATE', value: '<b>Rules</b>' }] }) })
    const cmsData = reactive<Record<string, unknown>>({})
    const { text } = await draw(
      `<p :title="$t('LATE')">{{$t('LATE')}} {{cmsData.phone}} {{metaData.city}} {{$cmsUtils.selectOne('a|b|c|d|e|f')}}</p>`,
      {},
      { cmsData, getMetaData: () => ({ city: 'Вологда' }) },
    )
    // What follows the city is the random pick, a space and one letter, kept to compare after the
    // redraw.
    const [, before] = text.text().split('Вологда')
    // The missing translation is drawn as underscores. The phone is still undefined and draws as
    // nothing, which leaves two spaces before the city.
    expect(text.text()).toMatch(/^_+ {2}Вологда [a-f]$/)

    // The mock steers a new pick away from the first: 0.99 leads to `f` if it was `a`, and 0 leads
    // to `a` otherwise. An unchanged letter therefore shows that the redraw did not pick again.
    vi.spyOn(Math, 'random').mockReturnValue(before === ' a' ? 0.99 : 0)
    cmsData['phone'] = 112
    await vi.advanceTimersByTimeAsync(40)
    // Markup inside a translation is shown as characters and does not become elements.
    expect(text.text()).toBe(`<b>Rules</b> 112 Вологда${before}`)
    expect(text.get('p').attributes('title')).toBe('<b>Rules</b>')
  })

  it('each new text with new components, and reads its own tag only then', async () => {
    const item = '<VAccordion><VAccordionItem title="a">b</VAccordionItem></VAccordion>'
    // Opening the item gives it a state of its own, which tells whether the same component is
    // still there after a change of props.
    const { text } = await draw(item)
    await text.get('button').trigger('click')
    const drawn = () => ({
      tag: text.element.tagName,
      noMargins: text.classes('no-margins'),
      isOpen: text.find('.accordion-item--open').exists(),
    })
    await text.setProps({ tag: 'section', noMargins: true })
    expect(drawn()).toEqual({ tag: 'DIV', noMargins: false, isOpen: true })
    // One added space is enough to count as a new text. Only now are `tag` and `noMargins` read,
    // and the accordion is closed because it was built anew.
    await text.setProps({ content: `${item} ` })
    expect(drawn()).toEqual({ tag: 'SECTION', noMargins: true, isOpen: false })
  })
})

it('passes on what the text asks of the screen, and every tap', async () => {
  const { text } = await draw(`
    <span @click="$emit('open-faq')">a</span>
    <a href="/x" use-emitter @click-link="$emit('click-link', $event)">b</a>
    <VAccordion><VAccordionItem id="7" @open="$emit('loyalty-block-click', $event); $emit('close', $event)"/></VAccordion>`)
  // Enter on a plain element with a tap handler has to work like a click, so this is the first of
  // the three `click` events below.
  await text.get('span').trigger('keydown', { key: 'Enter' })
  await text.get('a').trigger('click')
  await text.get('.accordion-item button').trigger('click')
  // `close` arrives without the id although the text hands it `$event`, whereas
  // `loyalty-block-click` receives it.
  expect(text.emitted()).toMatchObject({
    'open-faq': [[]],
    'click-link': [[{ href: '/x' }]],
    'loyalty-block-click': [['7']],
    close: [[]],
    click: [[], [], []],
  })
})

// An exception while the page is being patched would take the whole page along.
it.each(placeableNames())('%s bears any text in its properties', async (name) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Kept because the mock calls it; going through the prototype again would call the mock without
  // end.
  const setAttribute = Element.prototype.setAttribute
  vi.spyOn(Element.prototype, 'setAttribute').mockImplementation(function (this: Element, attribute, value) {
    // As browsers do.
    if (!/^[a-z_:]/i.test(attribute)) throw new DOMException(attribute, 'InvalidCharacterError')
    setAttribute.call(this, attribute, value)
  })
  // The definition must be loaded before its `props` can be read below.
  loadPlaceable(name)
  await allPlaceablesLoaded()
  const { props = {} } = findPlaceable(name) as { props?: Record<string, { type?: unknown }> }
  // Each value is tried on every property alone, on all together, and on all but the switches. A
  // component with three properties gives five elements per value, twenty in all.
  const written = ['', 'x', 'script', 'router-link'].flatMap((value) => {
    const write = (names: string[]) => names.map((property) => `${property}="${value}"`)
    const all = Object.keys(props)
    // A switch may hide what another property breaks.
    return [...write(all), write(all).join(' '), write(all.filter((one) => props[one]?.type !== Boolean)).join(' ')]
  })
  const { text } = await draw(written.map((attributes) => `<${name} ${attributes}>a</${name}>`).join(''))
  // The value `script` must not turn into a tag name, and at least one element shows that the
  // drawing was not broken off.
  expect(text.element.querySelector('script')).toBeNull()
  expect(text.element.childElementCount).toBeGreaterThan(0)
})
