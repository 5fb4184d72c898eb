import { Observable } from 'rxjs';

/** What the phone's camera reads, while somebody listens. Its picture shows behind the page. */
export const scannedCodes = new Observable<string>(observer => {
  const plugin = import('@capacitor-mlkit/barcode-scanning');

  async function start() {
    const { BarcodeFormat, BarcodeScanner } = await plugin;
    const { camera } = await BarcodeScanner.requestPermissions();
    if (camera === 'denied') throw new Error('The camera may not be used');
    await BarcodeScanner.addListener('barcodesScanned', ({ barcodes: [code] }) => {
      if (code?.rawValue) observer.next(code.rawValue);
    });
    await BarcodeScanner.startScan({ formats: [BarcodeFormat.QrCode] });
  }

  async function stop() {
    const { BarcodeScanner } = await plugin;
    await BarcodeScanner.removeAllListeners();
    await BarcodeScanner.stopScan();
  }

  const started = start().catch(error => observer.error(error));
  return () => void started.then(stop).catch(() => undefined);
});
