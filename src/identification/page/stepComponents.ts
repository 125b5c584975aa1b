import type { Component } from 'vue'
import EsiaLogin from '../esia/EsiaLogin.vue'
import ManualInput from '../manual/ManualInput.vue'
import SelectMethod from './SelectMethod.vue'
import UploadPassportPhoto from '../passport/UploadPassportPhoto.vue'
import BindCustomerPhoneErrorStep from '../phone/BindCustomerPhoneErrorStep.vue'
import BindCustomerPhoneStep from '../phone/BindCustomerPhoneStep.vue'
import ChangePhoneNumberStep from '../phone/ChangePhoneNumberStep.vue'
import CheckNumberInProgressInfoStep from '../phone/CheckNumberInProgressInfoStep.vue'
import CheckNumberStep from '../phone/CheckNumberStep.vue'
import ConfirmPhoneNumberStep from '../phone/ConfirmPhoneNumberStep.vue'
import WrongNumberStep from '../phone/WrongNumberStep.vue'
import ExternalRegistrationInfo from '../status/ExternalRegistrationInfo.vue'
import IdentificationLoading from '../status/IdentificationLoading.vue'
import LockedByTsupisInfo from '../status/LockedByTsupisInfo.vue'
import RemovedFromTsupisInfo from '../status/RemovedFromTsupisInfo.vue'
import StatusApprovedBySupportStep from '../status/StatusApprovedBySupportStep.vue'
import StatusDocumentsRequested from '../status/StatusDocumentsRequested.vue'
import StatusRejectedBySupport from '../status/StatusRejectedBySupport.vue'
import StatusRejectedByTsupis from '../status/StatusRejectedByTsupis.vue'
import StatusRequestIsProcessed from '../status/StatusRequestIsProcessed.vue'
import StatusSupportCheck from '../status/StatusSupportCheck.vue'
import StatusSuspended from '../status/StatusSuspended.vue'
import StatusUpdateDataInRegulator from '../status/StatusUpdateDataInRegulator.vue'
import StatusVideoCallStep from '../status/StatusVideoCallStep.vue'
import { IdentificationStepName as Step } from '../steps/enums'

export const IdentificationStepComponents: Readonly<Record<Step, Component>> = {
  [Step.LOADING_STEP]: IdentificationLoading,
  [Step.MANUAL_INPUT]: ManualInput,
  [Step.INN_INPUT]: ManualInput,
  [Step.PASSPORT_PHOTO]: UploadPassportPhoto,
  [Step.ESIA_LOGIN]: EsiaLogin,
  [Step.CHECK_NUMBER]: CheckNumberStep,
  [Step.CHECK_NUMBER_IN_PROGRESS]: CheckNumberInProgressInfoStep,
  [Step.CONFIRM_NUMBER]: ConfirmPhoneNumberStep,
  [Step.CHANGE_PHONE_NUMBER]: ChangePhoneNumberStep,
  [Step.WRONG_NUMBER]: WrongNumberStep,
  [Step.BIND_USER_PHONE]: BindCustomerPhoneStep,
  [Step.BIND_USER_PHONE_ERROR]: BindCustomerPhoneErrorStep,
  [Step.SELECT_METHOD]: SelectMethod,
  [Step.STATUS_REJECTED_BY_TSUPIS]: StatusRejectedByTsupis,
  [Step.STATUS_REJECTED_BY_SUPPORT]: StatusRejectedBySupport,
  [Step.STATUS_APPROVED_BY_SUPPORT]: StatusApprovedBySupportStep,
  [Step.STATUS_DOCUMENTS_REQUESTED]: StatusDocumentsRequested,
  [Step.STATUS_NEW]: StatusSupportCheck,
  [Step.STATUS_WAITING_CALL]: StatusVideoCallStep,
  [Step.STATUS_SUSPENDED]: StatusSuspended,
  [Step.STATUS_UPDATE_DATA_IN_EXTERNAL_REGISTER]: StatusUpdateDataInRegulator,
  [Step.STATUS_REQUEST_IS_PROCESSED]: StatusRequestIsProcessed,
  [Step.EXTERNAL_REGISTRATION_REQUIRED]: ExternalRegistrationInfo,
  [Step.LOCKED_BY_TSUPIS]: LockedByTsupisInfo,
  [Step.REMOVED_FROM_TSUPIS]: RemovedFromTsupisInfo,
}
