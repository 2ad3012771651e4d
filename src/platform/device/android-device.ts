/** Data about an Android phone. The names are those of `android.os.Build`. */
export interface AndroidBuild {
  readonly manufacturer: string
  readonly model: string
  readonly brand: string
  readonly product: string
  readonly device: string
  readonly hardware: string
  readonly host: string
  readonly board: string
  readonly bootloader: string
  readonly display: string
  readonly id: string
  readonly tags: string
  readonly type: string
  readonly fingerprint: string
  readonly supportedAbis: readonly string[]
  readonly supported32BitAbis: readonly string[]
  readonly supported64BitAbis: readonly string[]
  readonly version: {
    readonly sdkInt: number
    readonly release: string
    readonly codename: string
    readonly incremental: string
    readonly securityPatch: string
  }
  readonly systemFeatures: readonly string[]
  /** False in an emulator. */
  readonly isPhysicalDevice: boolean
}

export interface NetworkProbe {
  readonly ttl: number | null
  readonly macAddress: string | null
}

export interface AndroidDevice {
  androidBuild(this: void): Promise<AndroidBuild>
  /** Null if the phone does not provide one. */
  androidId(this: void): Promise<string | null>
  /** The package name of the app store that has installed the app. Null if none has. */
  installer(this: void): Promise<string | null>
  /** The text of /proc/cpuinfo. */
  cpuInfo(this: void): Promise<string>
  /** Sends one ping, and reads the MAC address of the network card. */
  probeNetwork(this: void): Promise<NetworkProbe>
}
