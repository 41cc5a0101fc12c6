import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { lerJson } from '@/core/json';
import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';

export type Foto = { id: number; url: string };
type Resposta = { ok?: boolean; imagens?: Foto[] };

type Ouvinte = {
  mostrar(fotos: readonly Foto[]): void;
  /** Only the service's answers and the user's changes tell a cover: the kept list may be older than the item's. */
  aoMudarCapa(url: string | null): void;
};

/** The photos of one item. They live on the service; the last list is kept, to show without signal. */
export function criarGaleria(bd: Banco, serverId: number, { mostrar, aoMudarCapa }: Ouvinte) {
  const chave = `catalogo_fotos_${serverId}`;
  const item = `/catalogo/${serverId}`;
  let atuais: readonly Foto[] = [];

  async function adotar(fotos: readonly Foto[]) {
    atuais = fotos;
    mostrar(fotos);
    aoMudarCapa(fotos[0]?.url ?? null);
    await configSet(bd, chave, JSON.stringify(fotos)).catch(() => undefined);
  }

  return {
    async lerGuardadas() {
      const guardadas: unknown = await configGet(bd, chave)
        .then((texto) => lerJson(texto))
        .catch(() => null);
      if (!Array.isArray(guardadas)) return;
      atuais = guardadas;
      mostrar(atuais);
    },

    /** Whether the service answered with a list. */
    async consultar(): Promise<boolean> {
      const { data } = await api.get<Resposta>(`${item}/fotos`);
      if (data.ok === true) await adotar(data.imagens ?? []);
      return data.ok === true;
    },

    /** One after the other, also past a failure. Gives the number of those that failed. */
    async adicionar(uris: readonly string[]): Promise<number> {
      let falhas = 0;
      let recebidas: Foto[] | undefined;
      for (const uri of uris)
        try {
          recebidas = (await enviarArquivos<Resposta>(`${item}/foto`, { campo: 'foto', uri })).imagens ?? recebidas;
        } catch {
          falhas += 1;
        }
      if (recebidas) await adotar(recebidas);
      return falhas;
    },

    async remover(foto: Foto) {
      const { data } = await api.delete<Resposta>(`${item}/fotos/${foto.id}`);
      if (data.imagens) await adotar(data.imagens);
    },

    /** Shows the new order at once, and the former one again when the service does not take it. */
    async ordenar(fotos: readonly Foto[]) {
      const antes = atuais;
      await adotar(fotos);
      try {
        await api.put(`${item}/fotos/ordem`, { ids: fotos.map(({ id }) => id) });
      } catch (erro) {
        await adotar(antes);
        throw erro;
      }
    },
  };
}

export type Galeria = ReturnType<typeof criarGaleria>;
