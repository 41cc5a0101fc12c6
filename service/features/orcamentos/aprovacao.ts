import type { Armazem, Registro } from '@service/base/armazem';
import { numeroLivreDeOs } from '@service/features/ordens/regras';

/** What the client bought: the common items, those of the chosen version, and the offers that were accepted. */
const contratado = (item: Registro, versao: unknown) =>
  (!item.pacote_id || item.pacote_id === versao) && (!item.opcional || Boolean(item.aceito));

/** The service order of an approved quote; a second call gives the same one. */
export function gerarOs(armazem: Armazem, empresa: number, orcamento: Registro): Registro {
  const existente = armazem.listar(empresa, 'os').find(({ orcamento_id }) => orcamento_id === orcamento.id);
  if (existente) return existente;
  const cliente = armazem.ler(empresa, 'clientes', Number(orcamento.cliente_id));
  const agora = armazem.agora();
  const os = armazem.gravar(empresa, 'os', {
    numero: numeroLivreDeOs(armazem, empresa),
    status: 'aberta',
    tipo: orcamento.tipo_servico === 'manutencao' ? 'manutencao_corretiva' : 'instalacao',
    prioridade: 'normal',
    titulo: orcamento.titulo ?? orcamento.referencia ?? `Orçamento ${orcamento.numero}`,
    cliente_id: orcamento.cliente_id,
    cliente_nome: orcamento.cliente_nome,
    cliente_telefone: cliente?.telefone ?? cliente?.celular ?? null,
    endereco: orcamento.atend_rua ?? cliente?.endereco ?? null,
    exec_numero: orcamento.atend_numero ?? cliente?.numero ?? null,
    exec_complemento: orcamento.atend_complemento ?? cliente?.complemento ?? null,
    bairro: orcamento.atend_bairro ?? cliente?.bairro ?? null,
    cidade: orcamento.atend_cidade ?? cliente?.cidade ?? null,
    estado: orcamento.atend_estado ?? cliente?.estado ?? null,
    valor: orcamento.total,
    valor_final: orcamento.total,
    orcamento_id: orcamento.id,
    id_orcamento: orcamento.id,
    origem_tipo: 'orcamento',
    origem_rotulo: `Orçamento ${orcamento.numero}`,
    data_abertura: agora,
    criado_em: agora,
    atualizado_em: agora,
    _criador: orcamento._criador,
  });
  const itens = armazem.filhos(empresa, 'orcamento_itens', [orcamento.id]);
  for (const item of itens.filter((i) => contratado(i, orcamento.pacote_aprovado_id)))
    armazem.gravar(empresa, 'os_itens', {
      os_id: os.id,
      tipo: item.tipo,
      descricao: item.descricao,
      quantidade: item.quantidade,
      unidade: item.unidade,
      preco_unitario: item.preco_unit,
      total: item.total,
      ordem: item.ordem,
      catalogo_id: item.catalogo_id,
      executado: 0,
      origem: 'contratado',
    });
  return os;
}

type Aprovacao = { nome_completo: unknown; assinatura_img: unknown; data: unknown };

/** Approves a quote in the chosen version, and opens its service order. */
export function aprovarOrcamento(
  armazem: Armazem,
  empresa: number,
  orcamento: Registro,
  versao: number | null,
  aprovacao: Aprovacao,
) {
  const pacote = versao ? armazem.ler(empresa, 'orcamento_pacotes', versao) : undefined;
  const aprovado = armazem.gravar(empresa, 'orcamentos', {
    ...orcamento,
    status: 'aprovado',
    pacote_aprovado_id: pacote?.id ?? null,
    pacote_aprovado_nome: pacote?.nome ?? null,
    atualizado_em: armazem.agora(),
    _aprovacao: aprovacao,
  });
  return gerarOs(armazem, empresa, aprovado);
}
