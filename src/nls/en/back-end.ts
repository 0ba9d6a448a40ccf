export const backEnd = {};
