import { render, screen } from '@testing-library/react-native';
import { App } from './App';

test('the app starts on a phone with the ways to sign in', async () => {
  render(<App />);
  expect(await screen.findByText('Continue with Email', {}, { timeout: 20_000 })).toBeTruthy();
}, 60_000);
