/** Takes away the picture that the phone shows while the app's page loads. */
export async function hideLaunchScreen() {
  const { SplashScreen } = await import('@capacitor/splash-screen');
  await SplashScreen.hide();
}
