import { nativePlatform } from './native-platform';

/** Returns the phone's own identifier. */
export async function phoneId() {
  const { Device } = await import('@capacitor/device');
  return (await Device.getId()).identifier;
}

/** Returns the model of the phone; empty in browsers and if it is unknown. */
export async function phoneModel() {
  if (!nativePlatform()) return '';
  const { Device } = await import('@capacitor/device');
  return Device.getInfo().then(
    ({ model }) => model,
    () => '',
  );
}
