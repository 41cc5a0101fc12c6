import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { dia } from '@service/base/dias';
import { pode, tecnicoDe } from '@service/base/direitos';
import { auxiliaresDe } from '@service/features/agenda/visitaDaOs';
import { diaDe, emUm, lerSituacao, ORCAMENTO_ESPERANDO, type Situacao } from '@service/features/inicio/situacao';
import { fmt, juntar } from '@/ui/textos/formatos';
import { semAcento } from '@/ui/textos/semAcento';

// The local assistant has no language model: it knows a few kinds of question, and answers from the company's records.

type Pergunta = Situacao & { texto: string; tecnico: number | undefined; reais: (valor: unknown) => string };
type Consulta = {
  tool: string;
  quando: RegExp;
  titulo: string;
  vazio: string;
  linhas: (pergunta: Pergunta) => string[];
};

/** How people ask to have something done, without accents. "Agenda de hoje" and "manda a agenda" only want to know. */
const ANTES_DO_PEDIDO = [
  'ivrena|oi|ola|bom dia|boa tarde|boa noite|por favor|me|voce|pode|poderia',
  'consegue|quero|queria|gostaria de|preciso|que voce|da para|vamos',
];
const VERBOS = [
  '(re|des)?mar(ca|que|car)|(re)?agend(e|ar)|agenda (uma?|o|a)|cri(a|e|ar)|cadastr(a|e|ar)',
  'emit(a|e|ir)|cancel(a|e|ar)|apag(a|ue|ar)|exclu(a|i|ir)|envi(a|e|ar)|ger(a|e|ar)',
  'adicion(a|e|ar)|inclu(a|i|ir)|alter(a|e|ar)|mud(a|e|ar)|lan(ca|ce|car)|registr(a|e|ar)',
  'aprov(a|e|ar)|abr(a|e|ir)|fa(z|ca|zer)|coloca|coloque|colocar|troca|troque|trocar',
];
const PEDIDO = new RegExp(`^(${ANTES_DO_PEDIDO.join('|')}|[,.! ])*(${VERBOS.join('|')})\\b`);

/** The menu's entry for what a request names first. */
const LUGARES = [
  [/visita|compromisso|reuniao|agenda|horario/, 'Agenda'],
  [/orcamento|proposta/, 'Orçamentos'],
  [/recibo/, 'Recibos'],
  [/\bos\b|ordem|ordens|atendimento/, 'Central de operações'],
  [/produto|servico|kit|catalogo/, 'Produtos/Serviços'],
  [/tecnico|vendedor|usuario|equipe/, 'Usuários'],
  [/cliente/, 'Clientes'],
] as const;

function recusarPedido(texto: string) {
  const lugar = LUGARES.find(([assunto]) => assunto.test(texto))?.[1];
  const onde = lugar ? `Abra ${lugar} no menu para fazer isso.` : 'Faça isso pelo menu ou pelo + da barra de baixo.';
  return { tool: 'orientar', resposta: `Aqui eu só consulto: nada foi criado nem mudado. ${onde}` };
}

/** Not a colleague's alone. */
const eDele = (visita: Registro, tecnico: number) =>
  !visita.tecnico_id || visita.tecnico_id === tecnico || auxiliaresDe(visita).includes(tecnico);

const agendaDe = (quando: string, deslocamento: number): Consulta => ({
  tool: 'consultar_agenda',
  quando: new RegExp(`(agenda|compromisso|visita)${deslocamento ? '.*amanha' : ''}`),
  titulo: `A sua agenda de ${quando}:`,
  vazio: `Não há nada na sua agenda de ${quando}.`,
  linhas: ({ listar, tecnico }) =>
    [...listar('agenda_visitas'), ...listar('agenda_compromissos')]
      .filter((evento) => diaDe(evento.data) === dia(deslocamento) && evento.status !== 'cancelado')
      .filter((evento) => !tecnico || eDele(evento, tecnico))
      .map(({ hora, janela_inicio, titulo, cliente_nome }) =>
        juntar([hora ?? janela_inicio, titulo, cliente_nome].map((parte) => String(parte ?? ''))),
      )
      .sort(),
});

const CONSULTAS: Consulta[] = [
  agendaDe('amanhã', 1),
  agendaDe('hoje', 0),
  {
    tool: 'listar_orcamentos',
    quando: /orcamentos.*(aberto|esperando|aguardando|pendente)/,
    titulo: 'Estes orçamentos esperam a resposta do cliente:',
    vazio: 'Nenhum orçamento espera resposta.',
    linhas: ({ listar }) =>
      listar('orcamentos')
        .filter((orcamento) => emUm(orcamento, ORCAMENTO_ESPERANDO))
        .map(({ numero, cliente_nome }) => `${numero} · ${cliente_nome}`),
  },
  {
    tool: 'listar_contratos',
    quando: /contrato/,
    titulo: 'Contratos que terminam nos próximos 60 dias:',
    vazio: 'Nenhum contrato termina nos próximos 60 dias.',
    linhas: ({ listar, hoje }) =>
      listar('contratos')
        .filter(({ status, data_fim }) => status === 'ativo' && diaDe(data_fim) >= hoje && diaDe(data_fim) <= dia(60))
        .map(({ cliente_nome, data_fim }) => `${cliente_nome} · até ${fmt.date(diaDe(data_fim))}`),
  },
  {
    tool: 'ranking_vendedores',
    quando: /ranking|quem (mais )?vend/,
    titulo: 'Quem mais fechou orçamentos:',
    vazio: 'Ainda não há orçamentos aprovados.',
    linhas({ listar }) {
      const nomes = listar('orcamentos').flatMap((um) =>
        emUm(um, ['aprovado', 'aceito']) ? String(um.usuario_criador_nome ?? 'Sem vendedor') : [],
      );
      return [...new Set(nomes)]
        .map((nome) => ({ nome, vendas: nomes.filter((outro) => outro === nome).length }))
        .sort((a, b) => b.vendas - a.vendas)
        .map(({ nome, vendas }) => `${nome} · ${vendas} aprovado(s)`);
    },
  },
  {
    tool: 'listar_recibos',
    quando: /receber|devendo|inadimpl/,
    titulo: 'Ainda falta receber:',
    vazio: 'Não há recibos em aberto.',
    linhas: ({ listar, reais }) =>
      listar('recibos')
        .filter(({ status_recibo }) => (status_recibo ?? 'recebido') !== 'recebido')
        .map(({ cliente_nome, valor }) => juntar([String(cliente_nome), reais(valor)])),
  },
  {
    tool: 'buscar_cliente',
    quando: /(telefone|contato|whatsapp) d[aeo] /,
    titulo: 'Encontrei:',
    vazio: 'Não encontrei um cliente com esse nome.',
    linhas({ listar, texto }) {
      const nome = texto.replace(/^.*?(telefone|contato|whatsapp) d[aeo] (cliente )?|\?/g, '').trim();
      return listar('clientes')
        .filter((cliente) => semAcento(String(cliente.nome)).includes(nome))
        .map(({ nome: achado, celular, telefone }) => `${achado} · ${celular || telefone || 'sem telefone'}`);
    },
  },
];

/** The answer with the tool that gave it; nothing for a question beyond the assistant. */
export function responder(armazem: Armazem, conta: Conta, mensagem: string) {
  const texto = semAcento(mensagem).trim();
  const pronta = armazem
    .listar(PLATAFORMA, 'ia_candidatos')
    .find(
      ({ status, pergunta_exemplo }) => status === 'aprovado' && semAcento(String(pergunta_exemplo)).trim() === texto,
    );
  if (pronta) return { tool: 'resposta_pronta', resposta: String(pronta.resposta_sugerida) };

  if (PEDIDO.test(texto)) return recusarPedido(texto);
  const consulta = CONSULTAS.find(({ quando }) => quando.test(texto));
  if (!consulta) return undefined;
  const reais = (valor: unknown) => (pode(conta, 'valores_ver') ? fmt.brl(Number(valor) || 0) : '');
  const tecnico = tecnicoDe(armazem, conta)?.id;
  const linhas = consulta.linhas({ ...lerSituacao(armazem, conta), texto, tecnico, reais });
  const resposta =
    linhas.length > 0 ? [consulta.titulo, ...linhas.map((linha) => `• ${linha}`)].join('\n') : consulta.vazio;
  return { tool: consulta.tool, resposta };
}
