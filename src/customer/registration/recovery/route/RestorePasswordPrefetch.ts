import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { LoginType } from '@/api'
import { useLoginStore } from '@/customer/session/login/login.store'
import { useRestorePasswordModule } from '../restorePassword.module'

export default class RestorePasswordPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, mutations, actions } = useRestorePasswordModule()
    // Left by a link whose page never opened, because the customer went elsewhere during its check.
    mutations.clearVerifiedData()
    void actions.fetchSendForms()

    // The road begins on the tab that the login page shows, if recovery has such a tab.
    const { loginType } = useLoginStore()
    if (!getters.isPhoneTabEnabled) mutations.setActiveTab(LoginType.EMAIL)
    else if (loginType !== LoginType.ACCOUNT) mutations.setActiveTab(loginType)
    next()
  }
}
