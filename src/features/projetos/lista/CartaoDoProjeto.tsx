import { StyleSheet, View } from 'react-native';
import { useContorno } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Link, Toque } from '@/ui/widgets/Toque';
import type { Projeto } from '../projetos';

type Props = { projeto: Projeto; aoAbrir: () => void; aoVerEm3D: () => void; aoExcluir: () => void };

export function CartaoDoProjeto({ projeto, aoAbrir, aoVerEm3D, aoExcluir }: Props) {
  const { nome, cliente_nome, status, atualizado_em, _dirty } = projeto;
  return (
    <Cartao rente>
      <Toque onPress={aoAbrir} style={estilos.corpo}>
        <Avatar icone="ruler-square" tom="marca" size={46} quadrado />
        <Coluna flex gap={2}>
          <Texto tipo="destaque">{nome}</Texto>
          <Texto cor="secundario" linhas={1}>
            {cliente_nome || 'Sem cliente vinculado'}
          </Texto>
          <Linha quebra gap={6} style={estilos.selos}>
            {status === 'finalizado' ? (
              <Badge label="Finalizado" tom="sucesso" size="sm" />
            ) : (
              <Badge label="Rascunho" tom="neutro" size="sm" />
            )}
            {_dirty === 1 && <Badge label="⟳ Aguardando sync" tom="aviso" size="sm" />}
            {atualizado_em ? <Texto tipo="legenda">{fmt.date(atualizado_em)}</Texto> : null}
          </Linha>
        </Coluna>
      </Toque>
      <Divisa />
      <Linha gap={0}>
        <Link
          texto="Visão 3D"
          rotulo={`Visão 3D de ${nome}`}
          icone="cube-outline"
          onPress={aoVerEm3D}
          style={estilos.acao}
        />
        <View style={[estilos.fio, { backgroundColor: useContorno() }]} />
        <Link
          texto="Excluir"
          rotulo={`Excluir ${nome}`}
          icone="trash-can-outline"
          cor="perigo"
          onPress={aoExcluir}
          style={estilos.acao}
        />
      </Linha>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  corpo: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.lg },
  selos: { marginTop: spacing.xs },
  acao: { flex: 1, minHeight: ALVO, justifyContent: 'center' },
  fio: { width: StyleSheet.hairlineWidth, alignSelf: 'stretch' },
});
