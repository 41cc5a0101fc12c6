/*
 * Lists a client's service orders, quotes and receipts, one card for each kind, with rows that
 * open the detail screen of their document. The three arrays come ready from the history, and each
 * is mapped to the same row component, which takes care of layout and amounts. What differs
 * between the kinds is settled in the mapping: the badge, the detail line and how an amount is
 * prepared. The card of service orders is drawn even when empty, with a sentence in it, while the
 * other two disappear.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { textoDoPreco } from '@/negocio/orcamentos/precos';
import { STATUS_RECIBO, type StatusDoRecibo } from '@/registros/status/recibos';
import { doStatus } from '@/registros/status/tabela';
import { useAbrir } from '@/ui/navegacao/abrir';
import { spacing, useTheme } from '@/ui/tema/tema';
import { fmt, juntar } from '@/ui/textos/formatos';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { StatusBadge } from '@/ui/widgets/StatusBadge';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { HistoricoDoCliente } from '../historico';

/** Any other state shows as it is stored. */
const NOMEADOS: readonly unknown[] = ['recebido', 'a_receber'] satisfies StatusDoRecibo[];

/**
 * The fallbacks run from left to right: 'recebido' is in the list and takes its badge text from
 * the table, a state outside the list such as 'x' is returned as 'x', and null or an empty text
 * ends as a dash.
 */
const seloDoRecibo = (status: string | null) =>
  (NOMEADOS.includes(status) && doStatus(STATUS_RECIBO, status)?.selo) || status || '—';

/** The newest service orders, quotes and receipts. Amounts are empty where the user may not see them. */
export function Documentos({ os, orcs, recs }: HistoricoDoCliente) {
  const abrir = useAbrir();
  return (
    <>
      <Lista titulo="Ordens de Serviço" icone="wrench-outline" total={os.length}>
        {os.length === 0 && <Texto cor="secundario">Nenhuma OS para este cliente.</Texto>}
        {os.map(({ id, numero, titulo, status, valor, criado_em }) => (
          <Documento
            key={id}
            numero={numero}
            titulo={titulo || 'OS sem título'}
            detalhe={fmt.date(criado_em)}
            selo={<StatusBadge type="os" status={status ?? ''} />}
            valor={valor || null}
            onPress={() => abrir('OSDetail', { id })}
          />
        ))}
      </Lista>
      {orcs.length > 0 && (
        <Lista titulo="Orçamentos" icone="clipboard-text-outline" total={orcs.length}>
          {orcs.map(({ id, numero, status, preco, criado_em }) => (
            <Documento
              key={id}
              numero={numero}
              detalhe={fmt.date(criado_em)}
              selo={<StatusBadge type="orc" status={status ?? ''} />}
              valor={preco && textoDoPreco(preco)}
              onPress={() => abrir('OrcamentoDetail', { id })}
            />
          ))}
        </Lista>
      )}
      {recs.length > 0 && (
        <Lista titulo="Recibos" icone="receipt-text" total={recs.length}>
          {recs.map(({ id, numero, valor, forma_pagamento, status_recibo, criado_em }) => (
            <Documento
              key={id}
              numero={numero}
              detalhe={juntar([forma_pagamento, fmt.date(criado_em)])}
              selo={<Badge label={seloDoRecibo(status_recibo)} tom="neutro" />}
              valor={valor}
              onPress={() => abrir('ReciboDetail', { id })}
            />
          ))}
        </Lista>
      )}
    </>
  );
}

/**
 * The total is the length of the array being drawn, so the badge counts the rows on this card and
 * no documents beyond them.
 */
type PropsDaLista = { titulo: string; icone: NomeIcone; total: number; children: ReactNode };

function Lista({ titulo, icone, total, children }: PropsDaLista) {
  return (
    <Cartao titulo={titulo} icone={icone} direita={<Badge size="sm" label={String(total)} tom="neutro" />}>
      <View>{children}</View>
    </Cartao>
  );
}

type PropsDoDocumento = {
  numero: string | null;
  /**
   * Service orders pass one, with a fallback text for an empty title. Quotes and receipts leave it
   * out, and then the row has no title line.
   */
  titulo?: string;
  detalhe: string;
  selo: ReactNode;
  /** An amount, or a text that tells a range. */
  valor: number | string | null;
  onPress: () => void;
};

/**
 * Only null hides the amount. A receipt of 0 is therefore printed as money, while a service order
 * of 0 shows nothing, because its mapping turns 0 into null first. Numbers are formatted here; a
 * text, such as the price of a quote, is printed as it comes.
 */
function Documento({ numero, titulo, detalhe, selo, valor, onPress }: PropsDoDocumento) {
  const tema = useTheme();
  return (
    <Toque onPress={onPress} style={[estilos.documento, { borderTopColor: tema.border }]}>
      <View style={estilos.textos}>
        <Texto peso="bold">{`#${numero ?? '—'}`}</Texto>
        {titulo ? <Texto linhas={2}>{titulo}</Texto> : null}
        <Texto tipo="legenda">{detalhe}</Texto>
      </View>
      <View style={estilos.direita}>
        {selo}
        {valor === null ? null : (
          <Texto peso="bold" style={{ textAlign: 'right' }}>
            {typeof valor === 'number' ? fmt.brl(valor) : valor}
          </Texto>
        )}
      </View>
    </Toque>
  );
}

/**
 * The text block starts at 45% and grows, and the badge block may take up to 55%. With the column
 * gap the two can exceed the row, and then the badge block wraps below, where the automatic left
 * margin still holds it at the right edge.
 */
const estilos = StyleSheet.create({
  documento: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.md,
    rowGap: spacing.xs,
    minHeight: 56,
    paddingVertical: spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  textos: { flexGrow: 1, flexShrink: 1, flexBasis: '45%', gap: 2 },
  direita: { maxWidth: '55%', alignItems: 'flex-end', gap: 4, marginLeft: 'auto' },
});
