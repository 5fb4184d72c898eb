import encodeQR from 'qr';

/** Returns an SVG with the QR code of a URL or another text. */
export function qr(text: string) {
  // Scanners need an empty margin around the code.
  const rows = encodeQR(text, 'raw', { border: 4 });
  const dots = rows.flatMap((row, y) => row.flatMap((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : [])));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 ${rows.length} ${rows.length}" shape-rendering="crispEdges"><path fill="#fff" d="M0 0h999v999H0z"/><path d="${dots.join('')}"/></svg>`;
}
