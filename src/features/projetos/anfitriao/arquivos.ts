import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { atualizar } from '@/core/db/linhas';
import { apagar, escreverBase64, mover, pastaDocumentos } from '@/platform/arquivos';

export const PASTA_DE_FOTOS = `${pastaDocumentos}projeto_fotos/`;
const PASTA_DE_PLANTAS = `${pastaDocumentos}projeto_snapshots/`;

/** They show the account's clients and their houses. */
export async function apagarArquivosDosProjetos(): Promise<void> {
  await apagar(PASTA_DE_FOTOS);
  await apagar(PASTA_DE_PLANTAS);
}

export const base64Da = (imagem: string) => imagem.replace(/^data:image\/[^,]*;base64,/, '');

type Planta = { img: string; legendaEquip?: unknown[]; legendaCabos?: unknown[] };

/** Keeps the plan as a picture, for the documents of the project's quotes. It never leaves this phone by itself. */
export async function guardarPlanta(bd: Banco, id: number, { img, legendaEquip = [], legendaCabos = [] }: Planta) {
  if (!img) return;
  const arquivo = `${PASTA_DE_PLANTAS}projeto_${id}.jpg`;
  await escreverBase64(`${arquivo}.tmp`, base64Da(img));
  await mover(`${arquivo}.tmp`, arquivo);
  await atualizar(bd, 'projetos_2d', id, {
    snapshot_uri: arquivo,
    snapshot_atualizado_em: agoraISO(),
    snapshot_legenda: { legendaEquip, legendaCabos },
  });
}
