// The two parts that the build makes of the typeface's sheet.
declare module '*.css?common'
declare module '*.css?rare'
