/** What a test can make the service do to the next requests that match. */
export type Falha = {
  /** Part of the address, for example "/push". */
  caminho: string;
  /** Where a screen also reads from that address, its reading must not take the failure. */
  metodo?: 'POST';
  /**
   * "perder": the request is carried out but its answer never arrives; "cair": it is not even carried out;
   * "demorar": it waits `ms` first; "recusar": it is answered with `status` and `corpo`.
   */
  tipo: 'perder' | 'cair' | 'demorar' | 'recusar';
  vezes?: number;
  ms?: number;
  status?: number;
  corpo?: unknown;
};

export function criarFalhas() {
  let lista: (Falha & { vezes: number })[] = [];
  return {
    preparar: (falha: Falha) => void lista.push({ ...falha, vezes: falha.vezes ?? 1 }),
    limpar: () => {
      lista = [];
    },
    tomar(caminho: string, metodo?: string): Falha | undefined {
      const falha = lista.find((f) => f.vezes > 0 && caminho.includes(f.caminho) && (!f.metodo || f.metodo === metodo));
      if (falha) falha.vezes -= 1;
      return falha;
    },
  };
}
