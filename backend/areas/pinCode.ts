import type { Area, Call } from '../area.ts'
import { checkPin } from '../codes.ts'

export default {
  queries: {
    'pinCode.getPinCodeStatus': ({ customer, world }: Call) => ({
      // Clients take every status, "INITIAL" too, for a PIN code that exists.
      status: customer.pinBannedUntil > world.now() ? 'BANNED' : customer.pinCode ? 'SET' : null,
      wasPinCodeSetOnce: customer.hadPinCode,
    }),
  },
  mutations: {
    'pinCode.createPinCode': ({ customer, input }: Call<{ code: string }>) => {
      customer.pinCode = { code: input.code, askedAtLogin: customer.pinCode?.askedAtLogin ?? false }
      customer.hadPinCode = true
      return { result: 'OK' }
    },
    'pinCode.verifyPinCode': ({ customer, input, world }: Call<{ code: string }>) => {
      checkPin(customer, input.code, world.now())
      return { result: 'OK' }
    },
    'pinCode.deletePinCode': ({ customer, input, world }: Call<{ code: string }>) => {
      checkPin(customer, input.code, world.now())
      customer.pinCode = null
      return { result: 'OK' }
    },
  },
} satisfies Area
