import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { FormSchemaName, LoginType } from '@/api'
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
import { useFormsStore } from '@/customer/session'
import { useRestorePasswordModule } from '../restorePassword.module'

export default class RestorePasswordEnterNewPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, mutations, actions } = useRestorePasswordModule()
    const { email, uid } = to.params
    mutations.setWillVerifiedEmail(isString(email) ? email : null)
    mutations.setWillVerifiedUid(isString(uid) ? uid : null)
    mutations.setFetchInitErrorMessage(null)

    const road = getters.restorePasswordLastStepType
    if (!road) return next({ name: RouteName.RESTORE_PASSWORD })

    const isByEmail = road === LoginType.EMAIL
    // The page shows a loader meanwhile; a failure is for the application's error handling.
    void useFormsStore().fetchSchema(
      isByEmail ? FormSchemaName.RESTORE_PASSWORD_BY_EMAIL : FormSchemaName.RESTORE_PASSWORD_BY_PHONE,
    )
    if (isByEmail) await actions.verifyRestorePasswordUid()
    next()
  }
}
