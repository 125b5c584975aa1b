/** Every check of an e-mail address uses this pattern, tested against the whole value. */
export const emailPattern =
  "^(?!.*(?:''|\\.\\.))[a-zA-Z0-9!#$%&*+/=?^_`{|}~-][a-zA-Z0-9!#$%&'*+/=?^_`.{|}~-]*@[a-zA-Z0-9-]+(?:\\.[a-zA-Z0-9-]+)+$"
