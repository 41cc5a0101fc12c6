import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { fontSize, spacing } from '@/ui/tema/tema';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import type { Alteracao } from './alteracoes';
import { feitaEm } from './detalhe';
import { rotuloEntidade } from './rotulos';

const MUDANCAS_A_VISTA = 3;

const EM_PALAVRAS: Readonly<Record<string, string>> = {
  create: 'Registro novo, feito neste aparelho.',
  delete: 'Exclusão feita neste aparelho.',
};

type Props = {
  alteracao: Alteracao;
  /** Why the change is not on its way. */
  motivo?: string;
  /** What can be done about it. */
  children: ReactNode;
};

/** One change of the queue: which record, what changed, what the service said, and what can be done. */
export function AlteracaoNaFila({ alteracao, motivo, children }: Props) {
  const { entidade, operacao, criado_em, nome, mudancas } = alteracao;
  const demais = mudancas.length - MUDANCAS_A_VISTA;
  return (
    <Cartao style={estilos.cartao}>
      {nome ? (
        <Texto tamanho="lg" peso="bold" linhas={2}>
          {nome}
        </Texto>
      ) : null}
      <Texto tipo="legenda">{`${rotuloEntidade(entidade)} · ${operacao}`}</Texto>
      {criado_em ? <Texto tipo="legenda">{feitaEm(criado_em)}</Texto> : null}
      <View style={estilos.mudancas}>
        {(EM_PALAVRAS[operacao] ? [EM_PALAVRAS[operacao]] : mudancas.slice(0, MUDANCAS_A_VISTA)).map((mudanca) => (
          <Texto key={mudanca} linhas={3}>
            {mudanca}
          </Texto>
        ))}
        {demais > 0 && <Texto cor="secundario">{demais === 1 ? 'e mais 1 campo' : `e mais ${demais} campos`}</Texto>}
      </View>
      {motivo !== undefined && <Motivo texto={motivo} />}
      {children}
    </Cartao>
  );
}

/** A reason may begin with a mark for the app, which people can pass over. */
function Motivo({ texto }: { texto: string }) {
  const [marca = ''] = /^\[[A-Z_]+\]\s*/.exec(texto) ?? [];
  return (
    <Nota faixa="perigo" style={estilos.motivo}>
      <Texto selectable>
        {marca ? (
          <Trecho cor="secundario" style={estilos.marca}>
            {marca}
          </Trecho>
        ) : null}
        {texto.slice(marca.length)}
      </Texto>
    </Nota>
  );
}

const estilos = StyleSheet.create({
  cartao: { gap: 2 },
  mudancas: { gap: 2, marginTop: spacing.sm },
  motivo: { marginTop: spacing.sm },
  marca: { fontSize: fontSize.xs },
});
