/** Where an address is about to load. Android reports a frame as it does a whole page: there it is "incerto". */
export type Alvo = 'pagina' | 'quadro' | 'incerto';

/** A page of the service, in a private view that fills the room around it. */
export type PropsPaginaRemota = {
  uri: string;
  /** Added to the user agent. */
  aplicativo: string;
  fundo: string;
  /** Whether the address may load. A page that came in as "incerto" is asked about again, and left when refused. */
  filtrar: (endereco: string, alvo: Alvo) => boolean;
  aoNavegar: (endereco: string) => void;
  aoCarregar: () => void;
  /** With the HTTP status, where there was an answer. */
  aoFalhar: (status?: number) => void;
};
