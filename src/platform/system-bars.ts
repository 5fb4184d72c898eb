import { phone } from './phone';

/** The bars around the phone app follow the system's scheme on Android; iOS shows none above the app. */
export async function styleSystemBars() {
  const system = phone();
  if (!system) return;
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core');
  if (system === 'ios') return SystemBars.hide({ bar: SystemBarType.StatusBar });

  const dark = matchMedia('(prefers-color-scheme: dark)').matches;
  const { EdgeToEdge } = await import('@capawesome/capacitor-android-edge-to-edge-support');
  await EdgeToEdge.setBackgroundColor({ color: dark ? '#000000' : '#ffffff' });
  await SystemBars.setStyle({ style: dark ? SystemBarsStyle.Dark : SystemBarsStyle.Light });
}
