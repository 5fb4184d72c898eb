/** Asks for a rating in the phone's app store. Whether and when it shows is for the phone to say. */
export async function askForRating() {
  const { InAppReview } = await import('@capacitor-community/in-app-review');
  await InAppReview.requestReview();
}
