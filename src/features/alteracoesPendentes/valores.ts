import { lerRegistro } from '@/core/json';
import { lerNumero } from '@/core/numeros';
import type { ConfirmacaoCliente } from '@/features/visitas/registros';
import { textoDoResultado } from '@/negocio/visitas/visita';
import { REGISTROS } from '@/registros/todos';
import { orcStatus, osStatus } from '@/ui/tema/status';
import { duracaoEspacada } from '@/ui/textos/duracoes';
import { fmt, juntar, porExtenso } from '@/ui/textos/formatos';
import { maskCEP } from '@/ui/textos/mascaras';
import { semAcento } from '@/ui/textos/semAcento';

const PALAVRAS: Readonly<Record<string, string>> = { pf: 'Pessoa física', pj: 'Pessoa jurídica' };

/** Codes and columns are written without accents. */
const ACENTUADAS = new Map(
  `
    ação agência almoço anotações até avaliação cláusulas cobrança código comentário comissão conclusão concluído
    condição condições confirmação crédito débito descrição duração emissão endereço execução frequência função
    horário início informações instalação manutenção máximo mês mínimo não necessário número observações orçamento
    padrão pendência período permissões preço previsão promoção próxima próximo referência relatório responsável
    reunião série serviço técnica técnico título transferência unitário usuário
  `
    .trim()
    .split(/\s+/)
    .map((palavra) => [semAcento(palavra), palavra]),
);

/** A stored code as a word: "sob_consulta" becomes "Sob consulta". */
const palavra = (codigo: string) =>
  PALAVRAS[codigo] ??
  (osStatus[codigo] ?? orcStatus[codigo])?.label ??
  porExtenso(codigo.replace(/[a-z]+/g, (parte) => ACENTUADAS.get(parte) ?? parte));

const duracao = (texto: string) => duracaoEspacada(Number(texto)) || '0 min';

function dinheiro(texto: string) {
  const valor = lerNumero(texto);
  return valor === null ? texto : fmt.brl(valor);
}

function confirmacao(texto: string) {
  const { canal, observacao } = lerRegistro<ConfirmacaoCliente>(texto);
  return juntar([canal && palavra(canal), observacao]) || texto;
}

/** By the column's name; the first that fits counts. */
const FORMATOS: readonly [colunas: RegExp, formato: (texto: string) => string][] = [
  [/^(status|tipo|prioridade|origem|preco_publico_modo|forma_pagamento|motivo_codigo)$/, palavra],
  [/^(preco|custo|valor|total)/, dinheiro],
  [/^(data|nascimento)/, (texto) => fmt.date(texto)],
  [/^(hora|janela)_|^(hora|chegada_ate)$/, (texto) => texto.slice(0, 5)],
  [/_min$/, duracao],
  [/_em$/, (texto) => fmt.datetime(texto)],
  [/telefone|^celular$|whatsapp_numero/, fmt.phone],
  [/^cpf_cnpj$/, fmt.cpfCnpj],
  [/^cep$/, maskCEP],
  [
    /^(celular_whatsapp|ativo|presencial|dia_inteiro|concluido|obrigatorio|controla_estoque|publicar_no_site)$/,
    (texto) => (texto === '1' || texto === 'true' ? 'Sim' : 'Não'),
  ],
  [/^resultado_visita_json$/, (texto) => textoDoResultado({ resultado_visita_json: texto }) || texto],
  [/^confirmacao_cliente_json$/, confirmacao],
  [/^tags$/, (texto) => texto.replace(/^\[|\]$|"/g, '').replaceAll(',', ', ')],
];

/** A stored value as people read it. */
export function valorLegivel(campo: string, valor: unknown): string {
  const texto = typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : String(valor ?? '');
  if (texto === '' || texto === '[]') return '(vazio)';
  const formato = FORMATOS.find(([colunas]) => colunas.test(campo))?.[1];
  if (formato) return formato(texto);
  return typeof valor === 'number' ? texto.replace('.', ',') : texto;
}

/** Fields that are never compared, but often changed, where the column's own words say too little. */
const OUTROS_CAMPOS: Readonly<Record<string, string>> = {
  janela_inicio: 'Chegada a partir de',
  janela_fim: 'Término previsto',
  resultado_visita_json: 'Resultado da visita',
  confirmacao_cliente_json: 'Confirmação do cliente',
  motivo_codigo: 'Motivo',
  motivo_texto: 'Detalhe do motivo',
  concluido: 'Concluída',
  valor: 'Valor',
  desconto_valor: 'Desconto',
  status_recibo: 'Situação',
  template_pdf: 'Modelo do PDF',
};

/** A field's name for the user; a field without one goes by the column's. */
export const nomeDoCampo = (entidade: string, campo: string): string =>
  REGISTROS[entidade]?.campos?.[campo] ??
  OUTROS_CAMPOS[campo] ??
  Object.values(REGISTROS).find(({ campos }) => campos?.[campo])?.campos?.[campo] ??
  palavra(campo);
