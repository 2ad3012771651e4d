/** What a build is told; only VITE_ENVIRONMENT always has a value. */
interface ImportMetaEnv {
  /** "prod", "dev" or "local": which configuration the build carries. */
  readonly VITE_ENVIRONMENT: string
  /** "prod" or "sandbox"; as the environment unless set. */
  readonly VITE_PANGLE_ENVIRONMENT?: string
  readonly VITE_PAYMENT_ENVIRONMENT?: string
  /** The projects of both deployments, the domain that follows them, and the product's own host before the storage. */
  readonly VITE_PRODUCTION_PROJECT_REF?: string
  readonly VITE_STAGING_PROJECT_REF?: string
  readonly VITE_BACKEND_DOMAIN?: string
  readonly VITE_API_HOST?: string
}

declare const __APP_VERSION__: string
