/*
 * Shows the reaction totals and the row of buttons beneath a post, with a picker that floats above
 * the row. The post stays the source of what is drawn; local state covers only the open picker and
 * the bookmark value awaited. While a request runs, the tapped reaction or the awaited bookmark is
 * shown in place of the post's own. The answer then goes to `mudar`, and the parent returns it in
 * a new `post`.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useAcao } from '@/ui/tela/useAcao';
import { type Cor, comOpacidade, useElevado } from '@/ui/tema/cores';
import { radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { flexao } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { EM_SILENCIO, REACAO_CONFIG, REACOES, type Reacao } from '../constantes';
import { favoritar, type Post, type Reacoes, reagir } from './post';

type Props = { post: Post; mudar: (campos: Partial<Post>) => void; aoComentar: () => void; aoPedirMais: () => void };

/** The reactions so far, and the four buttons. A tap shows at once what the service is about to answer. */
export function RodapeDoPost({ post, mudar, aoComentar, aoPedirMais }: Props) {
  const { border } = useTheme();
  // A tap on the first button switches the picker, a long press only opens it.
  const [escolhendo, setEscolhendo] = useState(false);
  // `finally` closes the picker whether the request succeeds or fails, but lets a failure through,
  // so `mudar` is then not called. The type serves as the row key, which is how `ocupadaEm` can
  // tell which reaction is being sent.
  const toggleReacao = useAcao(
    async (tipo: Reacao) => mudar({ reacoes: await reagir(post.id, tipo).finally(() => setEscolhendo(false)) }),
    { ...EM_SILENCIO, porLinha: (tipo) => tipo },
  );
  // The bookmark value the tap should lead to. It counts only while the request runs, so an old
  // value left here does no harm.
  const [guardando, setGuardando] = useState(false);
  const toggleFavorito = useAcao(async () => {
    // Must come before the await, or the icon would not turn until the answer came. For a saved
    // post it stores false, and the button reads "Salvar" at once.
    setGuardando(!post.meu_favorito);
    mudar({ meu_favorito: await favoritar(post.id) });
  }, EM_SILENCIO);

  // `minha_reacao` is a free string; searching the known reactions narrows its type and turns null
  // or an unknown value into undefined, which shows the plain "Curtir".
  const dada = REACOES.find((tipo) => tipo === post.reacoes.minha_reacao);
  // The reaction whose request is in progress, if there is one; the picker marks it ahead of the
  // one already given.
  const tocada = REACOES.find(toggleReacao.ocupadaEm);
  const minha = dada && REACAO_CONFIG[dada];
  // When the request ends the post decides again: after success it holds the service's answer,
  // after a failure the former value, so the icon goes back by itself.
  const salvo = toggleFavorito.ocupada ? guardando : post.meu_favorito;
  const comentarios = post.total_comentarios;
  return (
    <>
      <Resumo reacoes={post.reacoes} />
      <View style={[estilos.botoes, { borderColor: border }]}>
        <Botao
          icone={minha?.icone ?? 'thumb-up-outline'}
          texto={minha?.label ?? 'Curtir'}
          cor={minha?.color}
          aria-expanded={escolhendo}
          onPress={() => setEscolhendo(!escolhendo)}
          onLongPress={() => setEscolhendo(true)}
        />
        <Botao
          icone="comment-outline"
          texto={comentarios > 0 ? String(comentarios) : 'Comentar'}
          rotulo={comentarios > 0 ? `${comentarios} ${flexao(comentarios, 'comentário')}` : undefined}
          onPress={aoComentar}
        />
        <Botao
          icone={salvo ? 'bookmark' : 'bookmark-outline'}
          texto={salvo ? 'Salvo' : 'Salvar'}
          cor={salvo ? 'marca' : undefined}
          onPress={toggleFavorito.executar}
        />
        <Botao icone="dots-horizontal" texto="Mais" rotulo="Mais ações do post" onPress={aoPedirMais} />
      </View>
      {escolhendo && <Seletor marcada={tocada ?? dada} aoEscolher={toggleReacao.executar} />}
    </>
  );
}

/**
 * Goes through `REACOES` rather than the keys of `reacoes`, which also holds the text
 * `minha_reacao`. Counts of 3 and 2 give two icons and the sum 5; with no reactions the line is
 * left out.
 */
function Resumo({ reacoes }: { reacoes: Reacoes }) {
  const dadas = REACOES.filter((tipo) => reacoes[tipo] > 0);
  if (dadas.length === 0) return null;
  return (
    <Linha gap={3} style={estilos.resumo}>
      {dadas.map((tipo) => (
        <Ico key={tipo} name={REACAO_CONFIG[tipo].icone} color={REACAO_CONFIG[tipo].color} />
      ))}
      <Texto tipo="legenda" style={estilos.soma}>
        {dadas.reduce((soma, tipo) => soma + reacoes[tipo], 0)}
      </Texto>
    </Linha>
  );
}

/**
 * Marks one reaction with a larger icon and a tinted disc. It does not close itself: the parent
 * does so when the request ends.
 */
function Seletor({ marcada, aoEscolher }: { marcada?: Reacao; aoEscolher: (tipo: Reacao) => void }) {
  return (
    <Animated.View role="toolbar" aria-label="Reações" style={[animados.seletor, shadow.lg, useElevado()]}>
      {REACOES.map((tipo) => {
        const { icone, label, color } = REACAO_CONFIG[tipo];
        return (
          <BotaoDeIcone
            key={tipo}
            icone={icone}
            rotulo={label}
            cor={color}
            tamanho={tipo === marcada ? 32 : 26}
            onPress={() => aoEscolher(tipo)}
            style={tipo === marcada && { borderRadius: radius.full, backgroundColor: comOpacidade(color, 0.16) }}
          />
        );
      })}
    </Animated.View>
  );
}

type PropsDoBotao = ToqueProps & { icone: NomeIcone; texto: string; cor?: Cor };

/**
 * The default colour applies only to undefined, which is why callers pass undefined, not null, for
 * an inactive button. `style` comes after the spread, so a style handed in by a caller has no
 * effect.
 */
const Botao = ({ icone, texto, cor = 'secundario', ...toque }: PropsDoBotao) => (
  <Toque {...toque} style={estilos.botao}>
    <Ico name={icone} size={18} color={cor} />
    <Texto tamanho="sm" peso="semibold" cor={cor} linhas={1} style={{ flexShrink: 1 }}>
      {texto}
    </Texto>
  </Toque>
);

/**
 * `botao` has the height `ALVO`, on which the picker's position depends.
 */
const estilos = StyleSheet.create({
  resumo: { paddingHorizontal: spacing.lg },
  soma: { marginLeft: 3 },
  botoes: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth },
  botao: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4, height: ALVO },
});

/**
 * Lies outside the layout, so opening it moves nothing. `bottom` is the height of the button row
 * plus 2, which puts it just above; change both together. Scaling from the lower left makes it
 * grow out of the first button.
 */
const animados = css.create({
  seletor: {
    position: 'absolute',
    left: spacing.sm,
    bottom: ALVO + 2,
    flexDirection: 'row',
    gap: spacing.xs,
    padding: spacing.xs,
    borderRadius: radius.full,
    transformOrigin: 'left bottom',
    animationName: { from: { opacity: 0, transform: [{ scale: 0.6 }] }, to: { opacity: 1, transform: [{ scale: 1 }] } },
    animationDuration: '140ms',
    animationTimingFunction: 'ease-out',
  },
});
