/** The player fills the view around it. */
export type PropsDoVideo = {
  endereco: string;
  /** Whether the player may go to this address. */
  aceita: (endereco: string) => boolean;
};
