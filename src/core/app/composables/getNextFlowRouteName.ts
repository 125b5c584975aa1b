import { RouteName } from '@/core/routing'

/** The page after the current one in a flow such as the first start; a flow ends at its login, or at home. */
export function getNextFlowRouteName(
  flow: readonly RouteName[],
  current: string | symbol | null | undefined,
): RouteName {
  if (typeof current === 'symbol') {
    console.warn('Symbols are not supported for route names.')
    return RouteName.HOME
  }
  if (!current) return RouteName.HOME
  const position = flow.findIndex((name) => name === current)
  const next = position < 0 ? undefined : flow[position + 1]
  return next ?? (flow.includes(RouteName.FLOW_LOGIN) ? RouteName.FLOW_LOGIN : RouteName.HOME)
}
