/** The settings of the build. Only VITE_ENVIRONMENT always has a value. */
interface ImportMetaEnv {
  /** The configuration in the build: "prod", "dev" or "local". */
  readonly VITE_ENVIRONMENT: string
  /** "prod" or "sandbox". By default "prod" in the environment "prod", otherwise "sandbox". */
  readonly VITE_PANGLE_ENVIRONMENT?: string
  readonly VITE_PAYMENT_ENVIRONMENT?: string
  /** The project references of both deployments, their common domain, and the host that also serves the storage. */
  readonly VITE_PRODUCTION_PROJECT_REF?: string
  readonly VITE_STAGING_PROJECT_REF?: string
  readonly VITE_BACKEND_DOMAIN?: string
  readonly VITE_API_HOST?: string
}

declare const __APP_VERSION__: string
