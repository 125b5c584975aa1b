/*
 * Offers times for a video call, books, moves and refuses them, and serves the page of the call.
 * Booking needs an open invitation, which `setVideoStatus` gives; the meeting is then kept in the
 * customer's case and the status becomes 'SCHEDULED'. The page knows only the random id of its
 * room, by which the customer is found when the call ends. Ending goes through `setVideoStatus`,
 * which drops the meeting, so the same room then leads to nobody.
 */
import { randomUUID } from 'node:crypto'
import type { ScheduleMeetingRequest } from '@/api'
import { Content, Refusal, type Area, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import { outsidePage } from '../outside.ts'
import type { World } from '../world.ts'
import { caseOf, setVideoStatus, type Meeting } from './state.ts'

/**
 * In milliseconds, like `world.now()`; ids are start times divided by it.
 */
const slotLength = 30 * 60_000
/**
 * Added to an id, it gives the same time on the next day.
 */
const slotsInDay = 48

/** A slot's id counts the half hours since 1970. */
const slotOf = (id: number) => ({ id, startTime: id * slotLength, endTime: (id + 1) * slotLength })

/** Four on each of three days. The first is near enough to be joined at once; the last is taken whenever one tries. */
function offeredIds(world: World): number[] {
  // Rounded up: at 10:10 the first slot starts at 10:30, at 10:30 sharp it starts at once.
  const next = Math.ceil(world.now() / slotLength)
  // If `next` is 100, the ids are 100 to 103, 148 to 151 and 196 to 199. Booking cuts off the last
  // one, so the order matters.
  return [0, 1, 2].flatMap((day) => [0, 1, 2, 3].map((slot) => next + day * slotsInDay + slot))
}

const hasStatus = ({ data }: Customer, ...statuses: string[]) =>
  statuses.includes(String(data['videoVerificationStatus']))
const roomUrlOf = async (world: World, { room }: Meeting) => `${await world.outside.address()}/video-room/${room}`

function checkInvited(customer: Customer): void {
  // 'SCHEDULED' is among them because a booked customer may still move or refuse the call.
  if (hasStatus(customer, 'INVITED', 'NO_ANSWER', 'MISSED', 'SCHEDULED')) return
  throw new Refusal('NOT_INVITED', { ru: 'Приглашение больше не действует', en: 'The invitation is no longer valid' })
}

const wordsIn = {
  ru: {
    title: 'Видеозвонок',
    camera: 'Включить камеру и микрофон',
    end: 'Оператор завершает звонок',
    noCamera: 'Нет доступа к камере',
    over: 'Звонок завершён',
  },
  en: {
    title: 'Video call',
    camera: 'Turn on camera and microphone',
    end: 'The operator ends the call',
    noCamera: 'No access to the camera',
    over: 'The call is over',
  },
}

/**
 * Two of the texts land inside single-quoted strings of the script, so `noCamera` and `over` must
 * have no apostrophe.
 */
const roomIn = (words: (typeof wordsIn)['en']) => `
<video autoplay muted playsinline style="width: 100%; aspect-ratio: 4 / 3; background: #1c2430"></video>
<button id="camera">${words.camera}</button>
<button id="end">${words.end}</button>
<p role="status"></p>
<script>
  const show = (text) => (document.querySelector('[role=status]').textContent = text)
  document.querySelector('#camera').onclick = () =>
    navigator.mediaDevices.getUserMedia({ audio: true, video: true }).then(
      (stream) => (document.querySelector('video').srcObject = stream),
      (error) => show('${words.noCamera}: ' + error.name),
    )
  document.querySelector('#end').onclick = () => fetch(location.pathname, { method: 'POST' }).then(() => show('${words.over}'))
</script>`

export const meetings = {
  queries: {
    'verification.getAvailableMeetingSlots': ({ customer, world }: Call) => ({
      availableMeetingSlots: offeredIds(world)
        .filter((id) => id !== caseOf(customer).meeting?.id)
        .map((id) => ({ ...slotOf(id), roomUrl: null })),
    }),
    'verification.getUpcomingMeeting': async ({ customer, world }: Call) => {
      const { meeting } = caseOf(customer)
      return {
        meetingSlot: meeting ? { ...slotOf(meeting.id), roomUrl: await roomUrlOf(world, meeting) } : null,
        isTimeChangeAvailable: hasStatus(customer, 'SCHEDULED', 'MISSED'),
      }
    },
  },
  mutations: {
    'verification.scheduleMeeting': async ({ customer, world, input }: Call<ScheduleMeetingRequest>) => {
      checkInvited(customer)
      const state = caseOf(customer)
      // Moving a call has to name the slot held now. Without a meeting the field is not looked at.
      if (state.meeting && state.meeting.id !== input.rescheduledMeetingSlotId) {
        throw new Refusal('MEETING_EXISTS', { ru: 'Вы уже записаны на звонок', en: 'You have booked a call already' })
      }
      // The offer is worked out anew, so a slot shown before the half hour turned may be refused
      // after it.
      if (!offeredIds(world).slice(0, -1).includes(input.meetingSlotId)) {
        throw new Refusal('MEETING_SLOT_IS_OCCUPIED', { ru: 'Это время занято', en: 'This time is taken' })
      }
      // A moved call gets a new room, and the old address no longer finds the customer.
      state.meeting = { ...slotOf(input.meetingSlotId), room: randomUUID() }
      // Written directly, since `setVideoStatus` would clear the meeting that was just stored.
      customer.data['videoVerificationStatus'] = 'SCHEDULED'
      return { roomUrl: await roomUrlOf(world, state.meeting) }
    },
    'verification.refuse': ({ customer }: Call) => {
      checkInvited(customer)
      caseOf(customer).meeting = undefined
      customer.data['videoVerificationStatus'] = 'REFUSED'
      return { result: 'OK' }
    },
  },
  outside: {
    'GET /video-room/:room': ({ language }) =>
      outsidePage(wordsIn[language].title, roomIn(wordsIn[language]), language),
    'POST /video-room/:room': ({ world, params }) => {
      const customer = world.customers.all.find((known) => caseOf(known).meeting?.room === params['room'])
      // Pressing the button again finds no meeting and changes nothing, yet still gets 'OK'.
      if (customer) setVideoStatus(world, customer, 'ON_REVIEW')
      return new Content('text/plain', 'OK')
    },
  },
} satisfies Area
