/** What an address asks for: a first password, its password, or the provider that its account was made with. */
type SignInType = 'new' | 'existing' | 'apple' | 'google';

export function signInTypeOf(methods: readonly string[]): SignInType {
  if (methods.length === 0) return 'new';
  if (methods.includes('password')) return 'existing';
  if (methods.includes('apple.com')) return 'apple';
  return methods.includes('google.com') ? 'google' : 'existing';
}
