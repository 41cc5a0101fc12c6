import { registros } from '@/core/db/linhas';
import { pedirMudancas } from '@/core/sync/chegada/pull';
import type { Envio } from '@/core/sync/ganchos';
import { haSemNome, reconhecerIguais } from '@/core/sync/nomes/iguaisSemResposta';

/** Just before a template's tasks leave, those that a colleague has put into the same list become his. */
export const juntarModelos: Envio = async (trabalho) => {
  const { bd } = trabalho;
  if (!(await haSemNome(bd, 'os_checklist'))) return;
  const novidades = await pedirMudancas(trabalho).catch(() => null); // without signal nothing leaves either
  await reconhecerIguais(bd, 'os_checklist', registros(novidades?.resposta.os_checklist));
};
