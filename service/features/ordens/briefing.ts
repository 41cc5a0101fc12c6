import type { Armazem, Registro } from '@service/base/armazem';
import { dia } from '@service/base/dias';
import { fechaAtendimento, osEncerrada } from '@service/base/estados';
import { porRemarcar } from '@service/features/agenda/visitaDaOs';
import { paraMs } from '@/core/datas';
import { fmt, juntar, plural } from '@/ui/textos/formatos';

const texto = (valor: unknown) => String(valor ?? '');
const data = (valor: unknown) => (valor ? fmt.date(texto(valor)) : '');

function prazo({ status, data_prevista, hora_prevista, pendencia_motivo }: Registro) {
  if (osEncerrada(texto(status))) return null;
  if (status === 'pausada') return pendencia_motivo ? { estado: 'parada', texto: 'Parada por uma pendência' } : null;
  const previsto = paraMs(texto(data_prevista).slice(0, 10));
  const atraso = previsto === null ? -1 : Math.round(((paraMs(dia(0)) ?? 0) - previsto) / 86_400_000);
  if (atraso < 0) return null;
  if (status === 'em_andamento')
    return atraso > 0
      ? { estado: 'em_curso', texto: `Em execução; era prevista para ${data(texto(data_prevista).slice(0, 10))}` }
      : null;
  if (atraso > 0) return { estado: 'atrasada', texto: `Atrasada há ${plural(atraso, 'dia')}` };
  return { estado: 'agora', texto: juntar(['Marcada para hoje', texto(hora_prevista).slice(0, 5)], ', às ') };
}

/** The material that is still to be used, and whether the stock has enough of it. */
const carga = (armazem: Armazem, empresa: number, os: Registro) =>
  armazem
    .filhos(empresa, 'os_itens', [os.id])
    .filter(({ tipo, executado }) => tipo !== 'servico' && !executado && !osEncerrada(texto(os.status)))
    .map(({ quantidade, unidade, descricao, catalogo_id }) => {
      const estoque = armazem.ler(empresa, 'catalogo', Number(catalogo_id))?.estoque_atual;
      return { quantidade, unidade, descricao, parcial: typeof estoque === 'number' && estoque < Number(quantidade) };
    });

function noCliente(armazem: Armazem, empresa: number, { id, cliente_id }: Registro) {
  if (!cliente_id) return null;
  const doCliente = (tabela: string, coluna = 'cliente_id') =>
    armazem.listar(empresa, tabela).filter((linha) => linha[coluna] === cliente_id);
  const anteriores = doCliente('os').filter((outra) => outra.id !== id && fechaAtendimento(texto(outra.status)));
  const quando = (os: Registro) => texto(os.data_conclusao ?? os.assinado_em ?? os.criado_em);
  const [ultima] = anteriores.sort((a, b) => quando(b).localeCompare(quando(a)));
  const vigente = (ate: unknown) => texto(ate) >= dia(0);
  return {
    total_os: anteriores.length,
    ultima: ultima && { id: ultima.id, quando: data(quando(ultima)), titulo: ultima.titulo, numero: ultima.numero },
    garantias: doCliente('garantias')
      .filter(({ status, data_fim }) => (status === 'ativa' || status === 'acionada') && vigente(data_fim))
      .map((garantia) => ({ id: garantia.id, ate: data(garantia.data_fim), acionada: garantia.status === 'acionada' })),
    equipamentos: doCliente('equipamentos_instalados', 'id_cliente')
      .filter(({ status }) => status !== 'removido')
      .map((peca) => ({
        nome: juntar([texto(peca.fabricante), texto(peca.modelo)], ' '),
        local: peca.local_instalacao,
        instalado_em: data(peca.data_instalacao),
        serie: peca.numero_serie,
        na_garantia: vigente(peca.garantia_ate),
        garantia_ate: data(peca.garantia_ate),
      })),
  };
}

/** What a technician should know before leaving. */
export const briefing = (armazem: Armazem, empresa: number, os: Registro) => ({
  prazo:
    !osEncerrada(texto(os.status)) && porRemarcar(armazem, empresa, os)
      ? { estado: 'parada', texto: 'Visita não realizada; falta remarcar' }
      : prazo(os),
  carga: carga(armazem, empresa, os),
  cliente: noCliente(armazem, empresa, os),
});
