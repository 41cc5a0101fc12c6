/** Given to whatever can be tapped. A phone needs no help with it. */
export const barraDeEspaco = {};
