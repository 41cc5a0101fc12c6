/*
 * Shows the state of the company's public site, its recent figures and the ways into its other
 * screens. The outer component fetches the site and picks between loading, an error panel and the
 * content; the inner one draws the answer and sends changes. Each change is written to the service
 * and followed by a new fetch, so what is on screen comes from the service's answer and not from a
 * local guess. The same change function and busy flag are handed to the address section, which
 * keeps its buttons in step with the publish button.
 */
import { lerRecusa } from '@/core/session/recusa';
import { abrirLink } from '@/platform/abrirLink';
import { confirmar } from '@/ui/folhas/confirmar';
import { type RotaSemParametros, useNavegacao } from '@/ui/navegacao/rotas';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useTom } from '@/ui/tema/cores';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { Enderecos } from './central/Enderecos';
import { Colecoes, Contatos } from './central/Listas';
import { buscarSite, type MeuSiteResposta, type MudancaDoSite, mudarSite } from './central/site';
import { EnderecoCopiavel, PrecisaDeInternet } from './pecas';

/** The company's public site. It lives on the service: nothing of it is kept here. */
export function MeuSiteScreen() {
  // Reads straight from the service, and the same recarregar serves the retry panel, the pull
  // gesture and the fetch after a change.
  const consulta = useConsulta(buscarSite);
  // An error hides data from an earlier fetch as well, so the retry panel and the content are not
  // shown together.
  const resposta = consulta.erro ? undefined : consulta.dados;
  const estado = resposta?.site.status === 'online' ? 'No ar' : 'Offline';
  return (
    <Tela titulo="Meu Site" subtitulo={resposta ? estado : 'Carregando…'} barra="marca" menu>
      {consulta.estado === 'carregando' && <Loading fullscreen />}
      {consulta.erro ? <PrecisaDeInternet aoTentar={consulta.recarregar} /> : null}
      {resposta && <Central resposta={resposta} recarregar={consulta.recarregar} />}
    </Tela>
  );
}

/**
 * Mounted only when there is an answer, so the code below can read site and metricas without
 * checking for a missing response.
 */
function Central({ resposta, recarregar }: { resposta: MeuSiteResposta; recarregar: () => Promise<void> }) {
  // The defaults cover fields that the answer leaves out; they apply to undefined, not to null.
  // With them the length test and the contact list get an array.
  const { site, metricas, colecoes = [], leads = [] } = resposta;
  const navegacao = useNavegacao();
  const perigo = useTom('perigo');
  // Pulling down fetches the site again, with sincronizar turned off because this screen shows
  // what the service answers, not synced local rows.
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const online = site.status === 'online';

  // One action for every change to the site. A failure in mudarSite skips the reload and goes to
  // the message below, which prefers the text sent by the service; since the test is ||, an empty
  // text also gives way to the general sentence.
  const { executar: acao, ocupada } = useAcao(
    async (mudanca: MudancaDoSite, confirmacao?: string) => {
      // The question is optional: taking the site down passes one and publishing does not. With no
      // question the change is sent at once, and a refusal ends here with nothing sent.
      if (confirmacao && !(await confirmar('Confirmar', confirmacao, { sim: 'Confirmar' }))) return;
      await mudarSite(mudanca);
      await recarregar();
    },
    { titulo: 'Não foi possível', mensagem: (erro) => lerRecusa(erro).corpo?.erro || 'Tente de novo com internet.' },
  );

  // The publish and take-down buttons share the ocupada flag, so a second change cannot be started
  // from them while one is running. Online swaps the buttons, while the first-publication notice
  // depends on publicado_em, so a site that was published and later taken down does not show it.
  // The conversion test uses == null, which catches null and undefined but lets zero through: 0
  // shows as "0%", and a missing value as a dash.
  return (
    <Pagina refreshControl={refreshControl}>
      <Cartao>
        <Linha>
          <Ico name="circle" size={12} color={online ? 'sucesso' : 'apagado'} />
          <Texto tipo="titulo" flex anuncia>
            {online ? 'Seu site está no ar' : 'Seu site está offline'}
          </Texto>
        </Linha>
        <EnderecoCopiavel url={site.url} aviso="Endereço copiado. Cole onde quiser divulgar." />
        <Button title="Editar site" icone="pencil-ruler" onPress={() => navegacao.navigate('SiteEditor')} />
        <Texto tipo="legenda">Tema, cores, tipo de site, textos para o Google e modo manutenção ficam no editor.</Texto>
        {online ? (
          <Linha quebra>
            <Button
              title="Tirar do ar"
              variant="outline"
              disabled={ocupada}
              style={{ flexGrow: 1, borderColor: perigo.borda }}
              textStyle={{ color: perigo.texto }}
              onPress={() =>
                acao(
                  { acao: 'despublicar' },
                  'Tirar o site do ar? Ele deixa de abrir para quem tiver o link, mas nada é apagado.',
                )
              }
            />
            <Button title="Ver site" variant="outline" style={{ flexGrow: 1 }} onPress={() => abrirLink(site.url)} />
          </Linha>
        ) : (
          <Button title="Publicar site" disabled={ocupada} onPress={() => acao({ acao: 'publicar' })} />
        )}
        {!site.publicado_em && (
          <Aviso
            tom="aviso"
            texto="Seu site ainda não foi publicado. Toque em Editar site para montar as seções e depois publique — até lá, ninguém abre o endereço acima."
          />
        )}
      </Cartao>

      <Texto tipo="rotulo">{`Últimos ${metricas.dias} dias`}</Texto>
      <Quadros>
        <Quadro rotulo="Visitas" valor={metricas.visitas} />
        <Quadro rotulo="Contatos" valor={metricas.leads} />
        <Quadro rotulo="Orçamentos" valor={metricas.com_orcamento} />
        <Quadro rotulo="Contato/visita" valor={metricas.conversao == null ? '—' : `${metricas.conversao}%`} />
      </Quadros>

      <Atalho
        rota="SitePedidos"
        icone="cart-outline"
        titulo="Pedidos do site"
        texto="Ver o que o cliente pediu e decidir atender"
      />
      <Enderecos resposta={resposta} ocupado={ocupada} acao={acao} />
      {colecoes.length > 0 && <Colecoes colecoes={colecoes} />}
      <Contatos contatos={leads} naoLidos={resposta.nao_lidos} />
      <Atalho
        rota="Paginas"
        icone="file-document-outline"
        titulo="Páginas"
        texto="Política de privacidade, termos e quem somos"
      />
      <Atalho
        rota="SiteBanners"
        icone="image-multiple-outline"
        titulo="Banners"
        texto="Imagens de destaque no topo do site"
      />
    </Pagina>
  );
}

/**
 * A card that leads to another screen. It takes its own navigation from the hook, so the caller
 * gives nothing but the route and the words.
 */
function Atalho({
  rota,
  icone,
  titulo,
  texto,
}: {
  /**
   * Limited to routes without parameters, because navigate is called here with the name alone. A
   * route that needs an id would be refused by the type check.
   */
  rota: RotaSemParametros;
  icone: NomeIcone;
  titulo: string;
  texto: string;
}) {
  const navegacao = useNavegacao();
  return (
    <Cartao onPress={() => navegacao.navigate(rota)}>
      <Linha gap="md">
        <Avatar icone={icone} tom="marca" quadrado />
        <Coluna flex gap={0}>
          <Texto tipo="destaque">{titulo}</Texto>
          <Texto tipo="legenda">{texto}</Texto>
        </Coluna>
        <Ico name="chevron-right" size={22} color="apagado" />
      </Linha>
    </Cartao>
  );
}
