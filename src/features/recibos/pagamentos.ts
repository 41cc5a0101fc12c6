export const FORMAS_DE_PAGAMENTO = [
  'PIX',
  'Dinheiro',
  'Cartão de crédito',
  'Cartão de débito',
  'Transferência bancária',
  'Boleto',
  'Cheque',
];

/** `valor` is text with a decimal point. */
export type PagamentoDoRecibo = { forma: string; valor: string; parcelas?: number };

const MAXIMO_EM_CENTAVOS = 999_999_900;

const emCentavos = (valor: string) => (/^\d+(\.\d{1,2})?$/.test(valor.trim()) ? Math.round(Number(valor) * 100) : 0);

/** Refuses payments that the service would refuse. */
export function validarPagamentosRecibo<Pagamento extends PagamentoDoRecibo>(
  pagamentos: readonly Pagamento[],
): readonly Pagamento[] {
  if (pagamentos.length === 0 || pagamentos.length > 100) throw new Error('Informe entre 1 e 100 meios de pagamento.');
  let total = 0;
  for (const { forma, valor, parcelas = 1 } of pagamentos) {
    const centavos = emCentavos(valor);
    const valorValido = centavos > 0 && centavos <= MAXIMO_EM_CENTAVOS;
    const parcelasValidas = Number.isInteger(parcelas) && parcelas >= 1 && parcelas <= 120;
    if (!valorValido || !parcelasValidas || !FORMAS_DE_PAGAMENTO.includes(forma))
      throw new Error('Pagamento inválido: confira forma, valor com até duas casas decimais e parcelas de 1 a 120.');
    total += centavos;
  }
  if (total > MAXIMO_EM_CENTAVOS) throw new Error('Total acima do limite permitido.');
  return pagamentos;
}
