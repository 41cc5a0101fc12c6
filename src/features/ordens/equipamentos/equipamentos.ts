import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { type Registro, recortar } from '@/core/db/linhas';
import type { DadosDoEquipamento, EquipamentoDaOs } from '@/negocio/ordens/registros';
import { alterarFilho, criarFilho } from '../linhas';
import { sugestoesDeTipo } from './tipos';

export const lerTiposRecentes = async (bd: Banco) =>
  sugestoesDeTipo(
    await bd.getAllAsync("SELECT tipo FROM os_equipamentos WHERE trim(tipo) <> '' ORDER BY id DESC LIMIT 60"),
  );

/** Oldest first. */
export const listarEquipamentos = (bd: Banco, osId: number) =>
  bd.getAllAsync<EquipamentoDaOs>('SELECT * FROM os_equipamentos WHERE os_id = ? ORDER BY id', [osId]);

export type EquipamentoDigitado = Record<keyof DadosDoEquipamento, string>;

export const abrirEquipamento = (de: Partial<DadosDoEquipamento>): EquipamentoDigitado => ({
  tipo: de.tipo ?? '',
  marca: de.marca ?? '',
  modelo: de.modelo ?? '',
  numero_serie: de.numero_serie ?? '',
  garantia_meses: String(de.garantia_meses ?? ''),
  local_instalacao: de.local_instalacao ?? '',
  obs: de.obs ?? '',
});

/** Changes the piece that the form opened with, or adds one to the order. */
export async function salvarEquipamento(
  bd: Banco,
  osId: number,
  digitado: EquipamentoDigitado,
  aoAbrir: Partial<EquipamentoDaOs> = {},
) {
  const meses = Number.parseInt(digitado.garantia_meses, 10);
  const dados: DadosDoEquipamento = {
    tipo: digitado.tipo,
    marca: digitado.marca || null,
    modelo: digitado.modelo || null,
    numero_serie: digitado.numero_serie || null,
    garantia_meses: Number.isNaN(meses) ? null : meses,
    local_instalacao: digitado.local_instalacao || null,
    obs: digitado.obs || null,
  };
  const { id } = aoAbrir;
  if (!id) return criarFilho(bd, 'os_equipamentos', osId, dados);
  const mudados = soMudados('os_equipamentos', dados, aoAbrir);
  if (Object.keys(mudados).length === 0) return;
  await bd.transacao(async (tx) => {
    // The service takes all fields: what the user left alone goes as a synchronisation may have renewed it meanwhile.
    const atual = await tx.getFirstAsync<Registro>('SELECT * FROM os_equipamentos WHERE id = ?', [id]);
    await alterarFilho(tx, 'os_equipamentos', id, { ...recortar(atual ?? {}, Object.keys(dados)), ...mudados });
  });
}
