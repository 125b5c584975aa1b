/**
 * State of an area, made anew for each owner (a customer, a session, the world) and gone with it,
 * so that two back ends in one process never share any.
 */
export function keptFor<Owner extends object, State>(begin: (owner: Owner) => State): (owner: Owner) => State {
  const states = new WeakMap<Owner, State>()
  return (owner) => {
    const state = states.has(owner) ? (states.get(owner) as State) : begin(owner)
    states.set(owner, state)
    return state
  }
}
