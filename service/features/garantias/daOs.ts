/*
 * Turns the equipment terms of a concluded order into a stored warranty with one item for each
 * piece. It finds the job's warranty or makes one, writes the items, extends the end to the latest
 * term and marks the quote as covered. A second run for the same order updates what is there,
 * because the warranty is found by its order or quote and the items by their piece.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { fechaAtendimento } from '@service/base/estados';
import { diaCivilISO, paraData } from '@/core/datas';
import { rotuloTipoEquipamento } from '@/features/ordens/equipamentos/tipos';
import { juntar } from '@/ui/textos/formatos';
import { somarMeses } from './prazos';

const texto = (valor: unknown) => String(valor ?? '');

/** The warranty of an order's job: the one that its conclusion made, or the one that was registered for its quote. */
const garantiaDaOs = (armazem: Armazem, empresa: number, { id, orcamento_id }: Registro) =>
  armazem
    .listar(empresa, 'garantias')
    .find(({ _os, id_orcamento }) => _os === id || (orcamento_id && id_orcamento === orcamento_id));

/** A concluded order's equipment that has a term joins the job's warranty, each piece once and from that day on. */
export function gerarGarantia(armazem: Armazem, empresa: number, os: Registro) {
  if (!fechaAtendimento(texto(os.status))) return;
  const comPrazo = armazem
    .filhos(empresa, 'os_equipamentos', [os.id])
    .filter((peca) => Number(peca.garantia_meses) > 0);
  if (comPrazo.length === 0) return;

  const inicio = paraData(texto(os.data_conclusao)) ?? new Date();
  const garantia =
    garantiaDaOs(armazem, empresa, os) ??
    armazem.gravar(empresa, 'garantias', {
      cliente_id: os.cliente_id,
      cliente_nome: os.cliente_nome,
      id_orcamento: os.orcamento_id ?? null,
      id_os: os.id,
      status: 'ativa',
      data_inicio: diaCivilISO(inicio),
      _os: os.id,
      _criador: os._criador,
    });
  const cobertas = armazem.filhos(empresa, 'garantia_itens', [garantia.id]);
  const fins = comPrazo.map(({ id, tipo, marca, modelo, numero_serie, garantia_meses }) => {
    const nome = juntar([rotuloTipoEquipamento(texto(tipo)), texto(marca), texto(modelo)], ' ');
    const data_fim = somarMeses(inicio, Number(garantia_meses));
    // Spreading the item found for this piece carries its id along, so the write replaces it. For
    // a new piece `find` gives undefined, and spreading that adds nothing.
    armazem.gravar(empresa, 'garantia_itens', {
      ...cobertas.find(({ _equipamento }) => _equipamento === id),
      garantia_id: garantia.id,
      _equipamento: id,
      tipo: 'produto',
      tem_garantia: 1,
      meses: garantia_meses,
      descricao: juntar([nome, Boolean(numero_serie) && `SN: ${numero_serie}`]),
      data_fim,
    });
    return data_fim;
  });
  // The end never moves back: with 2025-01-10 stored and new terms ending on 2024-07-10 and
  // 2025-03-10, it becomes 2025-03-10; without the last of these it would stay as it was.
  const data_fim = [texto(garantia.data_fim), ...fins].sort().at(-1);
  armazem.gravar(empresa, 'garantias', { ...garantia, data_fim, atualizado_em: armazem.agora() });

  const orcamento = armazem.ler(empresa, 'orcamentos', Number(os.orcamento_id));
  // A quote already marked keeps the warranty it points to.
  if (orcamento && !orcamento.garantia_configurada)
    armazem.gravar(empresa, 'orcamentos', { ...orcamento, garantia_configurada: 1, garantia_id: garantia.id });
}
