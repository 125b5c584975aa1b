/*
 * Builds the part of a control page from which customers' verification is watched and steered. The
 * view turns each customer into a row whose controls depend on what was demanded and how far it
 * has come. Each `call` string is also a key of the route table below, so the two change together.
 * The routes read a login and a choice from the JSON body and pass them to the functions of
 * state.ts, except for the e-mail route, which writes to the customer's record itself.
 */
import type { Route } from '../area.ts'
import type { Customer } from '../customers.ts'
import { customerIn, keyIn, readJson, type Control, type Row, type Section } from '../sections.ts'
import { statusesByName } from './documents.ts'
import { caseOf, decide, demand, demands, setVideoStatus, verdicts, videoStatuses } from './state.ts'

/**
 * Video comes first because a demand for it leaves `verificationStatus` at 'NONE', and the second
 * test would then take the controls away.
 */
function controlsOf({ login, data }: Customer): Control[] {
  if (data['latestRequestedVerificationType'] === 'VIDEO_VERIFICATION_SERVICE') {
    // The keys offered here are the ones that the video route looks up again, and the preselected
    // 'PASSED' has to stay among them.
    const choices = Object.keys(videoStatuses).map((value) => ({ value, label: value }))
    const fields = [{ name: 'status', label: 'Video call', choices, value: 'PASSED' }]
    return [{ label: 'Set', call: 'POST /backend/verification/video', values: { login }, fields }]
  }
  if (data['verificationStatus'] === 'NONE') return []
  // One button for each verdict: "Approve" posts the login with 'SUCCESS'. Only 'NONE' hides the
  // buttons, so a decision can still be changed afterwards.
  return Object.entries(verdicts).map(([verdict, label]) => ({
    label,
    call: 'POST /backend/verification/verdict',
    values: { login, verdict },
  }))
}

function rowOf(customer: Customer): Row {
  const { login, data } = customer
  const { documents, meeting } = caseOf(customer)
  // A field that the record lacks is shown as "undefined".
  const shown = (name: string) => String(data[name])
  return {
    id: login,
    title: `${login}: ${shown('verificationType')}, ${shown('verificationStatus')}`,
    lines: [
      `Video call: ${shown('videoVerificationStatus')}${meeting ? `, ${new Date(meeting.startTime).toLocaleString('en-GB')}` : ''}`,
      `E-mail: ${data['isEmailConfirmed'] ? 'confirmed' : 'not confirmed'}`,
      ...documents.map(({ name, reason }) => `${name} (${reason})`),
    ],
    controls: controlsOf(customer),
  }
}

export const deskSection: Section = {
  id: 'verification',
  title: 'Verification',
  order: 51,
  view: ({ world }) => {
    const logins = world.customers.all.map(({ login }) => ({ value: login, label: login }))
    const customerField = { name: 'login', label: 'Customer', choices: logins }
    const ways = Object.entries(demands).map(([value, { label }]) => ({ value, label }))
    return {
      note: `The last meeting slot is always taken. A document named after a refusal ("terminate.png") gets it: ${statusesByName.join(', ')}.`,
      controls: [
        {
          label: 'Demand verification',
          call: 'POST /backend/verification/demand',
          fields: [customerField, { name: 'way', label: 'By', choices: ways }],
        },
        { label: 'Make the e-mail unconfirmed', call: 'POST /backend/verification/email', fields: [customerField] },
        { label: 'Open the verification page', opensApp: '/profile/settings/verify' },
        { label: 'Open the e-mail page', opensApp: '/verify-email' },
      ],
      rows: world.customers.all.map(rowOf),
    }
  },
}

export const deskRoutes: Record<string, Route> = {
  'POST /backend/verification/demand': async (call) => {
    const told = await readJson(call)
    // The way has to be a key of `demands`, as `demand` reads that entry's type without a check.
    demand(call.world, customerIn(told, call.world), keyIn(demands, told['way']))
  },
  'POST /backend/verification/verdict': async (call) => {
    const told = await readJson(call)
    decide(customerIn(told, call.world), keyIn(verdicts, told['verdict']))
  },
  'POST /backend/verification/video': async (call) => {
    const told = await readJson(call)
    // This also drops a booked meeting and sends the customer a notice.
    setVideoStatus(call.world, customerIn(told, call.world), keyIn(videoStatuses, told['status']))
  },
  'POST /backend/verification/email': async (call) => {
    customerIn(await readJson(call), call.world).data['isEmailConfirmed'] = false
  },
}
