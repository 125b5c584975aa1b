/** The first screen does without it, unless a push has led to it. */
export async function loadPushService() {
  // By file: a folder's index would bring all that the folder offers.
  const { usePushService } = await import('@/support/push/pushService.store')
  return usePushService()
}
