import { nativePlatform } from './native-platform';

/** The bars around the phone app follow the system's scheme on Android; iOS shows none above the app. */
export async function styleSystemBars() {
  const system = nativePlatform();
  if (!system) return;
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core');
  if (system === 'ios') return SystemBars.hide({ bar: SystemBarType.StatusBar });

  void makeRoomForKeyboard();
  const dark = matchMedia('(prefers-color-scheme: dark)').matches;
  const { EdgeToEdge } = await import('@capawesome/capacitor-android-edge-to-edge-support');
  await EdgeToEdge.setBackgroundColor({ color: dark ? '#000000' : '#ffffff' });
  await SystemBars.setStyle({ style: dark ? SystemBarsStyle.Dark : SystemBarsStyle.Light });
}

/** Since Android 15 the keyboard covers the page; older ones make the page smaller themselves. */
async function makeRoomForKeyboard() {
  const { Keyboard } = await import('@capacitor/keyboard');
  let keyboard = 0;
  const makeRoom = () => {
    const covered = screen.height - innerHeight < keyboard ? keyboard : 0;
    document.body.style.height = `calc(100% - ${covered}px)`;
    if (covered) document.activeElement?.scrollIntoView({ block: 'nearest' });
  };
  const show = (height: number) => {
    keyboard = height;
    makeRoom();
  };
  addEventListener('resize', makeRoom);
  await Keyboard.addListener('keyboardDidShow', ({ keyboardHeight }) => show(keyboardHeight));
  await Keyboard.addListener('keyboardWillHide', () => show(0));
}
