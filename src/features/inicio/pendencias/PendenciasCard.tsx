import { Fragment, memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { palette, spacing } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { usePendencias } from './usePendencias';

const URGENTES = ['semos', 'atraso'];

type Props = { temAcesso: (modulo: string) => boolean; acessoLido: boolean };

/** The kinds of work that wait for this user, as the service counts them. */
export const PendenciasCard = memo(({ temAcesso, acessoLido }: Props) => {
  const { navigate } = useNavegacao();
  const { resposta, carregando, erro, recarregar } = usePendencias();
  const tipos = Object.entries(resposta?.items ?? {}).filter(
    ([, { quantidade = 0, modulo }]) => quantidade > 0 && temAcesso(modulo),
  );
  return (
    <Cartao titulo="Precisa de você" direita={carregando && <ActivityIndicator size={16} color={palette.brand} />}>
      <Texto tipo="legenda" style={estilos.sub}>
        Escolha uma pendência para resolver.
      </Texto>
      {resposta?.offline && (
        <Texto tipo="legenda" cor="aviso">
          Sem conexão · dados de {fmt.datetime(resposta.atualizado_em)}
        </Texto>
      )}
      {erro !== undefined && (
        <Link texto="Não foi possível atualizar. Toque para tentar novamente." cor="aviso" onPress={recarregar} />
      )}
      {!carregando && erro === undefined && tipos.length === 0 && acessoLido && (
        <Texto cor="secundario">Nenhuma pendência disponível para seu acesso.</Texto>
      )}
      {tipos.map(([tipo, { titulo, sub, quantidade, etapa }], i) => (
        <Fragment key={tipo}>
          {(i === 0 || etapa !== tipos[i - 1]?.[1].etapa) && <Texto tipo="rotulo">{etapa?.toUpperCase()}</Texto>}
          <Toque
            rotulo={`${titulo}, ${plural(quantidade ?? 0, 'pendência')}`}
            onPress={() => navigate('DashboardPendencias', { tipo })}
            style={estilos.linha}
          >
            <View
              style={[estilos.ponto, { backgroundColor: URGENTES.includes(tipo) ? palette.orange : palette.brand }]}
            />
            <Coluna flex gap={0}>
              <Texto tipo="destaque">{titulo}</Texto>
              <Texto tipo="legenda">{sub}</Texto>
            </Coluna>
            <Texto tipo="numero">{quantidade}</Texto>
          </Toque>
        </Fragment>
      ))}
    </Cartao>
  );
});

const estilos = StyleSheet.create({
  sub: { marginTop: -spacing.sm },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  ponto: { width: 8, height: 8, borderRadius: 4 },
});
