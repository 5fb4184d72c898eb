import { settings } from '../core/settings';

let isSupported: Promise<boolean> | undefined;

/** Whether the browser shows WebP pictures. It is tried once; the sooner that is, the less later callers wait. */
export const showsWebp = () => (isSupported ??= decodeProbe());

async function decodeProbe() {
  const image = new Image();
  image.src = settings().webpProbeUrl;
  return image.decode().then(
    () => true,
    () => false,
  );
}
