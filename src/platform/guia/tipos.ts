import type { Desenho } from '../mapa.tipos';

export type Lugar = { lat: number; lng: number };
export type PosicaoDoGuia = Lugar & { rumo?: number | null };
export type Restante = { segundos: number; metros: number };

export type MarcaDoGuia = Lugar & {
  /** A marker takes the place of the one with its id. */
  id: string;
  titulo?: string;
  /** The kit draws only the files of `assets/mapa`; `desenho` is the same picture. */
  imagem: string;
  desenho: Desenho;
  rumo?: number;
};

export type Ouvintes = {
  posicao?: (posicao: PosicaoDoGuia) => void;
  chegada?: () => void;
  restante?: (restante: Restante) => void;
};

/** Turn-by-turn guidance. Its session, and the route in it, outlive the view. */
export type Guia = {
  aceitarTermos(): Promise<boolean>;
  /** "ok", "notAuthorized", "networkError" or another reason. */
  iniciar(): Promise<string>;
  liberar(): Promise<void>;
  ligarPosicao(): void;
  desligarPosicao(): void;
  /** "OK", or why there is no route. */
  definirDestino(destino: Lugar & { titulo: string }, comMarcaPropria: boolean): Promise<string>;
  trechos(): Promise<readonly unknown[]>;
  restante(): Promise<Restante>;
  /** Starts the guidance, with voice, and follows the vehicle. */
  guiar(): Promise<void>;
  pararGuia(): Promise<void>;
  visaoGeral(): void;
  /** False while there is no map to draw on. */
  marcar(marca: MarcaDoGuia): Promise<boolean>;
  /** Replaces all listeners. */
  ouvir(ouvintes: Ouvintes): void;
};

/** The guidance's map fills the view around it. Its callbacks are stable functions. */
export type PropsDoGuia = {
  termos: { titulo: string; empresa: string };
  cores: Record<'dia' | 'diaSecundaria' | 'noite' | 'noiteSecundaria' | 'texto', string>;
  minhaPosicao: boolean;
  /** For guidance without the kit: where its map opens, and how it estimates the way. */
  centro: Lugar;
  estimar(de: Lugar, para: Lugar): Restante;
  aoCriar(guia: Guia): void;
  /** Markers can be drawn from now on; earlier ones are gone. */
  aoCriarMapa(): void;
  aoFicarPronto(): void;
};
