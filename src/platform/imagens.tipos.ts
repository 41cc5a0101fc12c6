export type Reducao = {
  /** The most pixels that either side may have. */
  lado: number;
  /** From 0 to 1; a PNG has none. */
  qualidade: number;
  /** Only a PNG keeps a transparent ground. */
  formato: 'jpeg' | 'png';
};
