/** The player fills the view around it. */
export type PropsDoYoutube = {
  id: string;
  /** The https address in whose name the player is shown: without one it refuses to play. */
  base: string;
  /** The player's own number: 1 is playing. */
  aoMudarEstado: (estado: number) => void;
  aoCarregar: () => void;
};
