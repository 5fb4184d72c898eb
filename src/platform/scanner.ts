import { Observable } from 'rxjs';

/** Emits the codes that the camera reads, while there are subscribers. The camera's picture is behind the page. */
export const scannedCodes = new Observable<string>(observer => {
  const video = document.createElement('video');
  video.style.cssText =
    'position: fixed; z-index: -1; inset: 0; width: 100%; height: 100%; object-fit: cover; visibility: visible';
  document.body.append(video);

  async function emitCodes() {
    const { QRCanvas, rearCamera } = await import('qr/dom.js');
    const camera = await rearCamera(video);
    const reader = new QRCanvas();
    try {
      while (!observer.closed) {
        const code = await camera.readFrame(reader, true);
        if (typeof code === 'string') observer.next(code);
        await new Promise(requestAnimationFrame);
      }
    } finally {
      camera.stop();
    }
  }

  emitCodes().catch(error => observer.error(error));
  return () => video.remove();
});
