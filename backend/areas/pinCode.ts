import type { CreatePinCodeRequest, DeletePinCodeRequest, VerifyPinCodeRequest } from '@/api'
import type { Area, Call } from '../area.ts'
import { checkPin } from '../codes.ts'

export default {
  queries: {
    'pinCode.getPinCodeStatus': ({ customer, world }: Call) => ({
      // Nothing at all without a PIN code: clients take every named status, "INITIAL" too, for one that exists.
      status: customer.pinBannedUntil > world.now() ? 'BANNED' : customer.pinCode ? 'SET' : null,
      wasPinCodeSetOnce: customer.hadPinCode,
    }),
  },
  mutations: {
    'pinCode.createPinCode': ({ customer, input }: Call<CreatePinCodeRequest>) => {
      customer.pinCode = { code: input.code, askedAtLogin: customer.pinCode?.askedAtLogin ?? false }
      customer.hadPinCode = true
      return { result: 'OK' }
    },
    'pinCode.verifyPinCode': ({ customer, input, world }: Call<VerifyPinCodeRequest>) => {
      checkPin(customer, input.code, world.now())
      return { result: 'OK' }
    },
    'pinCode.deletePinCode': ({ customer, input, world }: Call<DeletePinCodeRequest>) => {
      checkPin(customer, input.code, world.now())
      customer.pinCode = null
      return { result: 'OK' }
    },
  },
} satisfies Area
