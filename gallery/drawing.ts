/** A picture that needs no server. */
export const drawing = (width: number, height: number, color: string) => ({
  width,
  height,
  uri: `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="${color}"/><circle cx="50%" cy="50%" r="30%" fill="none" stroke="#fff" stroke-width="24"/></svg>`,
  )}`,
});
