/** Asks for a rating in the phone's app store. The phone decides whether to show the question. */
export async function askForRating() {
  const { InAppReview } = await import('@capacitor-community/in-app-review');
  await InAppReview.requestReview();
}
