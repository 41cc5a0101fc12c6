import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { Pagina } from '@/ui/tela/Pagina';
import { useAcao } from '@/ui/tela/useAcao';
import { darkTheme, palette, spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dobra } from '@/ui/widgets/Dobra';
import { Ico } from '@/ui/widgets/Ico';
import { ItemDeLista } from '@/ui/widgets/ItemDeLista';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import type { Documento } from '../documento';
import type { Escolhas } from '../orcamento/useEscolhas';
import { type Ajustes, GRUPOS, type Grupo } from './grupos';

type Props = { documento: Documento; escolhas: Escolhas; aoFechar: () => void };

/** Opens beneath the preview, so that each change can be seen as it is made. */
export function FolhaDeAjustes({ documento, escolhas, aoFechar }: Props) {
  const [grupo, setGrupo] = useState<Grupo>();
  return (
    <View style={estilos.folha}>
      <Linha style={estilos.topo}>
        {grupo && (
          <BotaoDeIcone icone="arrow-left" rotulo="Voltar para as opções" onPress={() => setGrupo(undefined)} />
        )}
        <Texto role="heading" tipo="destaque" flex>
          {grupo ? (grupo.tituloAberto ?? grupo.titulo) : 'Ajustes do documento'}
        </Texto>
        <BotaoDeIcone icone="close" rotulo="Fechar" onPress={aoFechar} />
      </Linha>
      <Pagina key={grupo?.titulo}>
        {!escolhas.serverId && (
          <Aviso
            tom="aviso"
            titulo="Você está editando o modelo padrão"
            texto="Este orçamento ainda não foi sincronizado, então não é possível guardar uma aparência só para ele. O que você mudar nela vale para todos os orçamentos. Sincronize o orçamento e abra de novo para ajustar apenas este."
          />
        )}
        {grupo ? (
          <GrupoAberto grupo={grupo} documento={documento} escolhas={escolhas} />
        ) : (
          <>
            {escolhas.serverId ? <SalvarComoModelo escolhas={escolhas} /> : null}
            <Cartao rente>
              {GRUPOS.map((opcao) => (
                <ItemDeLista
                  key={opcao.titulo}
                  titulo={opcao.titulo}
                  subtitulo={opcao.descricao}
                  esquerda={<Avatar icone={opcao.icone} tom="marca" quadrado />}
                  direita={<Ico name="chevron-right" size={20} color="apagado" />}
                  onPress={() => setGrupo(opcao)}
                />
              ))}
            </Cartao>
          </>
        )}
      </Pagina>
    </View>
  );
}

function SalvarComoModelo({ escolhas }: Pick<Props, 'escolhas'>) {
  const { salvarComoModelo } = escolhas.layout;
  const alternar = useAcao(escolhas.handleToggleSalvarComoModelo);
  return (
    <Cartao>
      <LinhaDeInterruptor
        titulo="Salvar para os próximos orçamentos"
        dica={
          salvarComoModelo
            ? 'Ativado: alterações aqui também passam a ser o padrão.'
            : 'Desativado: valem só para este orçamento.'
        }
        valor={salvarComoModelo}
        disabled={alternar.ocupada}
        aoMudar={alternar.executar}
      />
    </Cartao>
  );
}

function GrupoAberto({ grupo, documento, escolhas }: Omit<Props, 'aoFechar'> & { grupo: Grupo }) {
  const [secao, setSecao] = useState<string>();
  const ajustes: Ajustes = {
    documento,
    layout: escolhas.layout.config,
    // A change is for this quote, until its user makes it the model again.
    mudar: (mudanca) => escolhas.updatePdfLayout(mudanca, false),
    alternarBloco: (bloco) => escolhas.toggleBlock(bloco, false),
    salvarConfig: escolhas.salvarConfig,
  };
  if (grupo.linhas) return <Cartao>{grupo.linhas(ajustes)}</Cartao>;
  return Object.entries(grupo.secoes ?? {}).map(([titulo, linhas]) => (
    <Dobra
      key={titulo}
      titulo={titulo}
      aberta={secao === titulo}
      aoAlternar={(aberta) => setSecao(aberta ? titulo : undefined)}
    >
      {linhas(ajustes)}
    </Dobra>
  ));
}

const estilos = StyleSheet.create({
  folha: { flex: 3, borderTopWidth: 1, borderColor: palette.neutral700, backgroundColor: darkTheme.bg },
  topo: { paddingLeft: spacing.lg, paddingRight: spacing.sm, paddingTop: spacing.xs },
});
