/*
 * Supplies the connection checks of the start with the functions that test the network, the
 * required version and a device ban.
 */
import { findDeviceBan } from '#/features/account'
import { checkOnlineStatus } from '#/platform/connectivity'
import { runServerUpdateCheck } from '#/settings'

import type { ConnectionCheckOperations } from '../startup/connection-checks'

export const startupChecks: ConnectionCheckOperations = {
  checkOnline: checkOnlineStatus,
  checkUpdate: runServerUpdateCheck,
  checkBan: findDeviceBan,
}
