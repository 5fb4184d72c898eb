import { resumed } from './app';
import { nativePlatform } from './native-platform';

/** Adapts the system bars to the phone's colour scheme on Android, and hides the status bar on iOS. */
export async function styleSystemBars() {
  const system = nativePlatform();
  if (!system) return;
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core');
  if (system === 'ios') return SystemBars.hide({ bar: SystemBarType.StatusBar });

  void keepAboveKeyboard();
  const isDark = matchMedia('(prefers-color-scheme: dark)').matches;
  const { EdgeToEdge } = await import('@capawesome/capacitor-android-edge-to-edge-support');
  await EdgeToEdge.setBackgroundColor({ color: isDark ? '#000000' : '#ffffff' });
  await SystemBars.setStyle({ style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light });
}

/**
 * Shortens the page by the height that the keyboard covers, as is needed since Android 15. Older versions resize the
 * window themselves, some only after the keyboard has opened.
 */
async function keepAboveKeyboard() {
  const { Keyboard } = await import('@capacitor/keyboard');
  let keyboardHeight = 0;
  const resizePage = () => {
    const isPageCovered = screen.height - innerHeight < keyboardHeight;
    document.body.style.height = isPageCovered ? `calc(100% - ${keyboardHeight}px)` : '';
    if (isPageCovered) document.activeElement?.scrollIntoView({ block: 'nearest' });
  };
  const setHeight = (height: number) => {
    keyboardHeight = height;
    resizePage();
  };
  addEventListener('resize', resizePage);
  // Resets the height, because the keyboard closes without an event while the app is in the background.
  resumed.subscribe(() => setHeight(0));
  await Keyboard.addListener('keyboardDidShow', event => setHeight(event.keyboardHeight));
  await Keyboard.addListener('keyboardWillHide', () => setHeight(0));
}
