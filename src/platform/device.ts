import { nativePlatform } from './native-platform';

/** The phone's own identifier. */
export async function phoneId() {
  const { Device } = await import('@capacitor/device');
  return (await Device.getId()).identifier;
}

/** Name of the phone's model; empty where there is none to tell. */
export async function phoneModel() {
  if (!nativePlatform()) return '';
  const { Device } = await import('@capacitor/device');
  return Device.getInfo().then(
    ({ model }) => model,
    () => '',
  );
}
