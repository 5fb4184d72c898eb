import { settings } from '../core/settings';

let probeResult: Promise<boolean> | undefined;

/** Returns whether the browser supports WebP images. The first call loads a test picture, so call this early. */
export const supportsWebp = () => (probeResult ??= decodeProbe());

async function decodeProbe() {
  const image = new Image();
  image.src = settings().webpProbeUrl;
  return image.decode().then(
    () => true,
    () => false,
  );
}
