import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { naoExiste } from '@/core/session/api';
import { abrirDestino } from '@/features/inicio/banners/abrirDestino';
import { COR_BOTAO } from '@/features/inicio/banners/destinos';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Tela } from '@/ui/tela/Tela';
import { useBotaoVoltar } from '@/ui/tela/useBotaoVoltar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import type { Artigo, ArtigoDaLista, Botao } from '../formatos';
import { buscarArtigo, votar } from './artigos';
import { Blocos } from './BlocoView';
import { coluna, ListaDeArtigos, Medidas, SemConexao, Titulo, useSubir, useVoltar } from './pecas';
import { agrupar, medidasDe, nomeDaSecao } from './regras';

export function AjudaArtigoScreen({ route }: PropsTela<'AjudaArtigo'>) {
  const slug = route.params?.slug;
  const { dados, erro, recarregar } = useConsulta(() => buscarArtigo(slug), { assunto: [slug] });
  const voltar = useVoltar();
  if (dados?.artigo && erro === undefined)
    return <Leitura key={dados.artigo.slug} artigo={dados.artigo} relacionados={dados.relacionados} />;
  const sumiu = erro === undefined ? dados !== undefined : naoExiste(erro);
  return (
    <Tela titulo="Ajuda" voltar={voltar}>
      {sumiu && <EmptyState iconName="file-hidden" title="Este artigo não está mais disponível." />}
      {!sumiu && (erro === undefined ? <Loading fullscreen /> : <SemConexao aoTentar={recarregar} />)}
    </Tela>
  );
}

function Leitura({ artigo, relacionados }: { artigo: Artigo; relacionados: ArtigoDaLista[] }) {
  const { colecao, colecao_titulo = '', atualizado_em } = artigo;
  const { secoes, cta } = useMemo(() => agrupar(artigo.blocos ?? []), [artigo]);
  const aColecao = useSubir('AjudaColecao', { colecao });
  const voltar = useVoltar();
  const subir = colecao ? aColecao : voltar;
  useBotaoVoltar(subir);

  const rolagem = useRef<ScrollView>(null);
  const conteudo = useRef<View>(null);
  const cartoes = useRef<(View | null)[]>([]);
  const irPara = (i: number) =>
    conteudo.current &&
    cartoes.current[i]?.measureLayout(conteudo.current, (_x, y) =>
      rolagem.current?.scrollTo({ y: Math.max(0, y - 12) }),
    );
  const indice = [...secoes.entries()].filter(([, { titulo }]) => titulo);

  return (
    <Tela
      titulo=""
      antesDoTitulo={
        <Link texto={colecao_titulo} rotulo={`Coleção ${colecao_titulo}`} onPress={subir} style={{ flexShrink: 1 }} />
      }
      voltar={subir}
      acento={COR_BOTAO}
    >
      <ScrollView ref={rolagem}>
        <View ref={conteudo} collapsable={false} style={[coluna(720), estilos.pagina]}>
          <Texto role="heading" tipo="numero" tamanho="4xl">
            {artigo.titulo}
          </Texto>
          <Medidas textos={[...medidasDe(artigo), ...(atualizado_em ? [`Atualizado em ${atualizado_em}`] : [])]} />
          {artigo.resumo ? <Texto tamanho="xl">{artigo.resumo}</Texto> : null}
          {indice.length >= 3 && (
            <Cartao titulo="Neste artigo" style={{ gap: spacing.xs }}>
              {indice.map(([i, secao]) => (
                <Toque key={i} rotulo={nomeDaSecao(secao)} onPress={() => irPara(i)} style={estilos.entrada}>
                  {secao.num === null ? (
                    <Ico name="circle-small" size={24} color="acento" />
                  ) : (
                    <Numero n={secao.num} lado={24} />
                  )}
                  <Texto peso="medium" flex>
                    {secao.titulo}
                  </Texto>
                </Toque>
              ))}
            </Cartao>
          )}
          {[...secoes.entries()].map(([i, secao]) =>
            secao.titulo ? (
              <Cartao
                key={i}
                ref={(cartao) => {
                  cartoes.current[i] = cartao;
                }}
              >
                <Linha gap="md" accessible role="heading" aria-label={nomeDaSecao(secao)}>
                  {secao.num === null ? <View style={estilos.barra} /> : <Numero n={secao.num} lado={32} />}
                  <Texto tipo="titulo" flex>
                    {secao.titulo}
                  </Texto>
                </Linha>
                <Blocos blocos={secao.blocos} />
              </Cartao>
            ) : (
              <Blocos key={i} blocos={secao.blocos} />
            ),
          )}
          {cta.length > 0 && <Titulo texto="Continue por aqui" />}
          {[...cta.entries()].map(([i, botao]) => (
            <CartaoCta key={i} botao={botao} />
          ))}
          <Voto slug={artigo.slug} />
          {relacionados.length > 0 && (
            <>
              <Titulo texto={`Mais em ${colecao_titulo}`} />
              <ListaDeArtigos artigos={relacionados} />
            </>
          )}
        </View>
      </ScrollView>
    </Tela>
  );
}

const Numero = ({ n, lado }: { n: number; lado: number }) => (
  <View aria-hidden>
    <Avatar letras={String(n)} size={lado} bg={COR_BOTAO} />
  </View>
);

const ICONES_DAS_TELAS = new Map<string | null, NomeIcone>([
  ['orcamentos', 'file-document-edit-outline'],
  ['meu_site', 'web'],
  ['agenda', 'calendar-month-outline'],
  ['clientes', 'account-group-outline'],
  ['projetos', 'cube-outline'],
  ['ia', 'creation-outline'],
]);

function CartaoCta({ botao: { texto, destino_tipo: tipo, destino_valor: valor } }: { botao: Botao }) {
  const navegacao = useNavegacao();
  const icone = tipo === 'artigo' ? 'book-open-page-variant-outline' : ICONES_DAS_TELAS.get(valor);
  return (
    <Cartao rotulo={texto} onPress={() => abrirDestino(navegacao, tipo, valor)} style={estilos.cta}>
      <Avatar quadrado tom="acento" icone={icone ?? 'arrow-right-circle-outline'} />
      <Coluna flex gap={0}>
        <Texto tipo="destaque">{texto}</Texto>
        <Texto tipo="legenda">
          {tipo === 'artigo' ? 'Ler o artigo' : tipo === 'externo' ? 'Abrir o link' : 'Abrir no app'}
        </Texto>
      </Coluna>
      <Ico name="chevron-right" size={22} color="secundario" />
    </Cartao>
  );
}

const VOTOS = [
  { voto: 'nao', icone: 'emoticon-sad-outline', rotulo: 'Não respondeu' },
  { voto: 'meio', icone: 'emoticon-neutral-outline', rotulo: 'Respondeu em parte' },
  { voto: 'sim', icone: 'emoticon-happy-outline', rotulo: 'Sim, respondeu' },
] as const;

/** One vote for each visit. */
function Voto({ slug }: { slug: string }) {
  const [votou, setVotou] = useState(false);
  useFocusEffect(useCallback(() => setVotou(false), []));
  return (
    <Cartao style={estilos.voto}>
      <Texto tipo="destaque" anuncia>
        {votou ? 'Obrigado pelo retorno!' : 'Respondeu à sua pergunta?'}
      </Texto>
      {!votou && (
        <Linha gap="lg">
          {VOTOS.map(({ voto, ...botao }) => (
            <BotaoDeIcone
              key={voto}
              {...botao}
              tamanho={34}
              cor="acento"
              onPress={() => {
                setVotou(true);
                votar(slug, voto);
              }}
            />
          ))}
        </Linha>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  pagina: { gap: spacing.lg, padding: spacing.lg, paddingBottom: spacing['4xl'] },
  entrada: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 40 },
  barra: { width: 4, height: 22, borderRadius: 2, backgroundColor: COR_BOTAO },
  cta: { flexDirection: 'row', alignItems: 'center' },
  voto: { alignItems: 'center', justifyContent: 'center', minHeight: 112 },
});
