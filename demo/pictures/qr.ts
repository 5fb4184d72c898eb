import { createRequire } from 'node:module';

interface Codes {
  create(text: string): { modules: { size: number; get(row: number, column: number): number } };
}

/** An address to scan. */
export function qr(address: string) {
  const { create } = createRequire(import.meta.url)('qrcode') as Codes;
  const { modules } = create(address);
  const { size } = modules;
  const dots = Array.from({ length: size * size }, (_, i) => [i % size, Math.floor(i / size)])
    .filter(([column, row]) => modules.get(row, column))
    .map(([column, row]) => `M${column} ${row}h1v1h-1z`);
  // Readers need a quiet rim.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="-4 -4 ${size + 8} ${size + 8}" shape-rendering="crispEdges"><path fill="#fff" d="M-4-4h999v999H-4z"/><path d="${dots.join('')}"/></svg>`;
}
