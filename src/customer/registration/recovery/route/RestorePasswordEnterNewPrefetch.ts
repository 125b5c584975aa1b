/*
 * Decides whether the page for a new password may open, and on which road. A link's email and uid
 * go into the state first, because the road is worked out from them; without a complete link, a
 * phone verified earlier counts.
 */
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { LoginType } from '@/api'
import { noop } from '@/core/async'
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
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
    // Half a link, such as an email without a uid, is no road by itself.
    if (!road) return next({ name: RouteName.RESTORE_PASSWORD })

    // The page asks for it too, and is the one to tell of a failure.
    actions.fetchNewPasswordForm().catch(noop)
    // Awaited so that the page opens with the link already judged; a refusal still opens it.
    if (road === LoginType.EMAIL) await actions.verifyRestorePasswordUid()
    next()
  }
}
