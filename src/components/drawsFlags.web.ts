let answer: boolean | undefined;

/** The system's letters know the countries' flags: not on Windows, which writes two letters in one colour. */
export function drawsFlags(): boolean {
  answer ??= hasColors('🇺🇸');
  return answer;
}

function hasColors(text: string): boolean {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 20;
  const pen = canvas.getContext('2d', { willReadFrequently: true });
  if (!pen) return false;
  pen.font = '16px sans-serif';
  pen.fillText(text, 0, 16);
  const { data } = pen.getImageData(0, 0, 20, 20);
  return data.some((value, index) => index % 4 === 0 && value !== data[index + 2]);
}
