export const TopRightPostView = () => null
