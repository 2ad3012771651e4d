/*
 * Starts the application as a side effect of loading this module.
 */
import { startApplication } from '#/app/start'

void startApplication()
