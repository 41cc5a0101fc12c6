import { useFocusEffect } from '@react-navigation/native';
import { Children, Fragment, isValidElement, type ReactNode, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { getErrorMessage } from '@/core/session/api';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useEstavel } from '@/ui/tela/useEstavel';
import type { Leitura } from '@/ui/tela/useLeitura';
import { type Cor, useTom } from '@/ui/tema/cores';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

export const MONO = { fontFamily: Platform.select({ ios: 'Menlo', default: 'monospace' }) };
export const ITALICO = { fontStyle: 'italic' } as const;

export const Falha = ({ texto, aoTentar }: { texto: string; aoTentar?: () => void }) => (
  <Coluna flex centro gap="md" style={estilos.meio}>
    <Ico name="alert-outline" size={40} color="perigo" />
    <Texto cor="perigo" centro anuncia>
      {texto}
    </Texto>
    {aoTentar && <Button title="Tentar novamente" onPress={aoTentar} />}
  </Coluna>
);

type PropsDoRelatorio<T> = {
  titulo: string;
  subtitulo?: string;
  menu?: boolean;
  consulta: Leitura<T>;
  /** What the wait for the first answer says. */
  espera?: string;
  semBotao?: boolean;
  semPuxar?: boolean;
  children: (dados: NonNullable<T>) => ReactNode;
};

/** A screen of figures. Old figures would mislead: a failed load takes their place, and so does the wait on coming back. */
export function Relatorio<T>({ consulta, espera, semBotao, semPuxar, children, ...barra }: PropsDoRelatorio<T>) {
  const { refreshControl, atualizar, atualizando } = useAtualizar(consulta.recarregar, { sincronizar: false });
  const botao = <BotaoDaBarra icone="redo" rotulo="Atualizar" cor="marca" loading={atualizando} onPress={atualizar} />;
  const { estado, dados, erro } = consulta;
  const lido = erro ?? dados;
  const [deAntes, setDeAntes] = useState<unknown>();
  useFocusEffect(useEstavel(() => setDeAntes(lido)));
  const esperando = estado === 'carregando' || (lido != null && lido === deAntes);
  return (
    <Tela {...barra} voltar={!barra.menu} acoes={semBotao ? undefined : botao}>
      {esperando || (erro !== undefined && atualizando) ? (
        <Loading fullscreen label={espera} />
      ) : erro !== undefined || !dados ? (
        <Falha texto={erro === undefined ? 'Sem dados.' : getErrorMessage(erro)} aoTentar={atualizar} />
      ) : (
        <Pagina refreshControl={semPuxar ? undefined : refreshControl}>{children(dados)}</Pagina>
      )}
    </Tela>
  );
}

export const Secao = ({ titulo }: { titulo: string }) => (
  <Texto role="heading" tipo="rotulo" style={estilos.secao}>
    {titulo}
  </Texto>
);

/** Its children with hairlines between them. */
export const Separados = ({ children }: { children: ReactNode }) =>
  Children.toArray(children).map((filho, i) => (
    <Fragment key={isValidElement(filho) ? filho.key : i}>
      {i > 0 && <Divisa />}
      {filho}
    </Fragment>
  ));

/** Figures side by side within a card. */
export const Numeros = ({ de }: { de: [rotulo: string, valor: string | number, cor?: Cor][] }) => (
  <Linha topo gap="xs">
    {de.map(([rotulo, valor, cor]) => (
      <Coluna key={rotulo} flex centro gap={0}>
        <Texto tipo="numero" tamanho="xl" cor={cor}>
          {valor}
        </Texto>
        <Texto tipo="legenda" tamanho="xs" centro>
          {rotulo}
        </Texto>
      </Coluna>
    ))}
  </Linha>
);

export function Ponto({ cor, tamanho = 10 }: { cor: Cor; tamanho?: number }) {
  return <View style={{ width: tamanho, height: tamanho, borderRadius: tamanho, backgroundColor: useTom(cor).cor }} />;
}

/** A person's initials, with a dot for their state. */
export function AvatarComPonto({ letras, ponto, quadrado }: { letras: string; ponto: Cor; quadrado?: boolean }) {
  const { bgCard } = useTheme();
  return (
    <View>
      <Avatar letras={letras} tom="marca" size={44} quadrado={quadrado} />
      <View style={[estilos.ponto, { backgroundColor: bgCard }]}>
        <Ponto cor={ponto} />
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  meio: { justifyContent: 'center', padding: spacing.xxl },
  secao: { marginTop: spacing.sm },
  ponto: { position: 'absolute', right: -2, bottom: -2, padding: 2, borderRadius: 8 },
});
