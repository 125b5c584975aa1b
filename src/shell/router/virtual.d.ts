/** Made by `tools/routeFiles.ts`. */
declare module 'virtual:route-files' {
  type RouteFileLoader = () => Promise<{ default: unknown }>
  // The names can be searched before anything is loaded. Each must also be a key of the loaded
  // record, since the lookup calls that loader without a further check.
  const lists: readonly { names: string[]; load: () => Promise<{ default: Record<string, RouteFileLoader> }> }[]
  export default lists
}
