import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import { openLibrary } from '@/services/files/mediaPicker';
import { createStore } from '@/store/createStore';
import { CompanyLogoUpload } from './CompanyLogoUpload';
import { IndustrySelect } from './IndustrySelect';

vi.mock('@/services/files/mediaPicker', () => ({ openLibrary: vi.fn() }));
vi.mock('@/services/files/fileStorage', () => ({ uploadFileWithProgress: vi.fn() }));

const press = (name: string) => act(async () => void fireEvent.click(screen.getByText(name)));

function renderLogo() {
  const [alert, onLogoUploaded] = [vi.fn(), vi.fn()];
  renderInScreen(
    <Provider store={createStore()}>
      <AlertContext value={{ alert }}>
        <CompanyLogoUpload companyPin="ann" companyName="larkfield" onLogoUploaded={onLogoUploaded} />
      </AlertContext>
    </Provider>,
  );
  const pick = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Company Logo' })));
  return { alert, onLogoUploaded, pick };
}

test('a file that is no readable picture is told of, a closed picker is not', async () => {
  const { alert, pick } = renderLogo();
  vi.mocked(openLibrary).mockResolvedValueOnce(undefined);
  await pick();
  expect(alert).not.toHaveBeenCalled();
  vi.mocked(openLibrary).mockRejectedValueOnce(new Error('The source image could not be decoded.'));
  await pick();
  expect(alert.mock.calls).toEqual([['Upload Error', 'There was a problem with uploading. Please try another file.']]);
  expect(screen.queryByText('Confirm')).toBeNull();
});

test('a logo that cannot be sent stays to be confirmed again, and is handed on once', async () => {
  const { alert, onLogoUploaded, pick } = renderLogo();
  vi.mocked(openLibrary).mockResolvedValueOnce([{ uri: 'blob:1', width: 195, height: 195, type: 'image' }]);
  await pick();
  vi.mocked(uploadFileWithProgress).mockRejectedValueOnce(new Error('offline'));
  await press('Confirm');
  expect([alert.mock.calls.length, onLogoUploaded.mock.calls.length]).toEqual([1, 0]);

  vi.mocked(uploadFileWithProgress).mockResolvedValueOnce({ downloadUrl: 'https://logo', snapshot: {} as never });
  await press('Confirm');
  expect(vi.mocked(uploadFileWithProgress).mock.lastCall?.[0]).toEqual({
    folder: 'CompanyLogos',
    path: 'blob:1',
    metadata: { companyPin: 'ann' },
  });
  expect([alert.mock.calls.length, onLogoUploaded.mock.calls]).toEqual([1, [['https://logo']]]);
});

test('a group that closes puts away the industry chosen in it, and only that one', async () => {
  const onSelect = vi.fn();
  function Select() {
    const [industry, setIndustry] = useState<string>();
    onSelect(industry);
    return <IndustrySelect selectedIndustry={industry} onIndustrySelect={setIndustry} />;
  }
  renderInScreen(<Select />);
  await press('Trades & Services');
  await press('Retail & Consumer Goods');
  await press('Roofing');
  await press('Retail & Consumer Goods');
  expect(onSelect).toHaveBeenLastCalledWith('Roofing');
  await press('Trades & Services');
  expect(onSelect).toHaveBeenLastCalledWith(undefined);
});
