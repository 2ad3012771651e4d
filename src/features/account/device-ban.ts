/** For the start: whether this device may not use the application. It never fails. */
export async function checkDeviceBan(): Promise<boolean> {
  const { findDeviceBan } = await import('./device-checks')
  return findDeviceBan()
}
