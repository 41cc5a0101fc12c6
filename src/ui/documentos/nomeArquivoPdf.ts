import { juntar } from '@/ui/textos/formatos';

const MAXIMO_DO_CLIENTE = 40;

const encurtar = (nome: string) =>
  nome.length <= MAXIMO_DO_CLIENTE
    ? nome
    : nome
        .slice(0, MAXIMO_DO_CLIENTE)
        .replace(/[\ud800-\udbff]$/, '') // half an emoji makes no file name
        .trim()
        .replace(/[,\-–]$/, '');

/** "Orçamento 15 - Padaria Central.pdf": what the client finds among the files of a chat. */
export function nomeArquivoPdf(tipo: string, numero?: string | number | null, cliente?: string | null) {
  const semTipo = String(numero ?? '').replace(/^(OS|OR[ÇC]AMENTO|RECIBO|PEDIDO)[\s#-]*/i, '');
  const base = juntar([tipo, semTipo.trim()], ' ');
  const nome = encurtar(cliente?.trim() ?? '');
  const limpo = (nome ? `${base} - ${nome}` : base)
    .replace(/[/\\:*?"<>|]+/g, '-')
    .replace(/\s+/g, ' ')
    .trim();
  return `${limpo || 'Documento'}.pdf`;
}
