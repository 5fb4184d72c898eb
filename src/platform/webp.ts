import { settings } from '../core/settings';

let answer: Promise<boolean> | undefined;

/** Whether the browser shows WebP pictures. It is tried once, so whoever asks early spares others the wait. */
export const showsWebp = () => (answer ??= tryWebp());

async function tryWebp() {
  const image = new Image();
  image.src = settings().webpProbeUrl;
  return image.decode().then(
    () => true,
    () => false,
  );
}
