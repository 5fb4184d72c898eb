/** The phone's own identifier. */
export async function phoneId() {
  const { Device } = await import('@capacitor/device');
  return (await Device.getId()).identifier;
}
