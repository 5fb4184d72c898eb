/** Hides the picture that the phone shows while the app is starting. */
export async function hideLaunchScreen() {
  const { SplashScreen } = await import('@capacitor/splash-screen');
  await SplashScreen.hide();
}
