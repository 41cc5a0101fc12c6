/** The player fills the view around it. */
export type PropsDoVideo = {
  endereco: string;
  /** The https address in whose name the player is asked for: without one it refuses to play. */
  base: string;
  /** Whether the player may go to this address. */
  aceita: (endereco: string) => boolean;
};
