/*
 * Shows a company's page as a stack of cards: presentation, figures, service information, team and
 * posts, and reviews. The route's slug picks the company, and one query feeds all the cards, which
 * receive the loaded page as a prop and fetch nothing themselves. A card with nothing to tell
 * leaves itself out, so a sparse page has no empty boxes. A refused or unknown page gets a plain
 * message, while other states of the query are left to Carga.
 */
import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { comVirgula } from '@/core/numeros';
import { foiProibido, naoExiste, resolveMediaUrl } from '@/core/session/api';
import { abreFora, abrirLink } from '@/platform/abrirLink';
import { useAbrir } from '@/ui/navegacao/abrir';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { radius, spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { linkEmail, linkWhatsApp } from '@/ui/textos/links';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import { BotaoDeLink, Capa, Especialidades, Fatos } from '../perfil/pecas';
import { LogoEmpresa } from './LogoEmpresa';
import { buscarPagina, estrelas, numerosDe, type PaginaDaEmpresa } from './pagina';

/**
 * A literal and not a theme colour, so it is the same in every theme. It comes after the shared
 * contact style, which sets no background of its own.
 */
const VERDE_DO_WHATSAPP = '#15803d';

type Props = { empresa: PaginaDaEmpresa };

/**
 * Back falls to Home when there is no history, as happens when the page is the first screen
 * opened. The edit button waits for the data, because only the service's answer says whether this
 * user may edit.
 */
export function EmpresaPerfilScreen({ navigation, route }: PropsTela<'EmpresaPerfil'>) {
  // The route may come without params; an undefined slug makes buscarPagina ask for the user's own
  // company.
  const slug = route.params?.slug;
  // The slug is named in assunto as well as used in the request, which ties the query to the
  // company on show.
  const consulta = useConsulta(() => buscarPagina(slug), { assunto: [slug] });
  // A forbidden page and one that does not exist get the same message, so a visitor cannot tell a
  // private company from a missing one. Any other error stays with Carga.
  const recusada = foiProibido(consulta.erro) || naoExiste(consulta.erro);
  const editar = () => navigation.navigate('EmpresaPerfilEditar');
  return (
    <Tela
      titulo="Perfil da empresa"
      voltar={() => (navigation.canGoBack() ? navigation.goBack() : navigation.navigate('Home'))}
      acoes={
        consulta.dados?.pode_editar && (
          <BotaoDaBarra icone="pencil-outline" rotulo="Editar perfil da empresa" onPress={editar} />
        )
      }
    >
      {recusada ? (
        <EmptyState icon="domain-off" title="Esta empresa não tem perfil público." />
      ) : (
        <Carga carga={consulta}>
          {(empresa) => (
            <Pagina>
              <Apresentacao empresa={empresa} />
              <Numeros empresa={empresa} />
              <Informacoes empresa={empresa} />
              <NaRede empresa={empresa} />
              <Avaliacoes empresa={empresa} />
              {empresa.proprio && !empresa.publico ? (
                <Aviso
                  tom="aviso"
                  icone="eye-off-outline"
                  texto="Seu perfil está privado: só você vê esta página. Ative “Perfil público” em Editar para aparecer no Google."
                />
              ) : null}
            </Pagina>
          )}
        </Carga>
      )}
    </Tela>
  );
}

/**
 * Optional parts test for truth, so null, undefined and an empty string all leave their row or
 * button out. The points in the badge work likewise: 120 adds “120 pts”, while 0 or a missing
 * value adds nothing.
 */
function Apresentacao({ empresa }: Props) {
  const { nome, nivel, slogan, bio, desde, redes } = empresa;
  // Taken out as constants so that the check made before each button still holds for TypeScript
  // inside its onPress. The site has a second condition: its button appears only if abreFora
  // accepts the address.
  const { whatsapp, email, site } = empresa.contato;
  // The look shared by the e-mail and site buttons. Without “as const” the size and variant would
  // widen to string and no longer fit props that take fixed words.
  const neutro = { size: 'sm', variant: 'secondary', style: estilos.contato } as const;
  return (
    <Cartao rente>
      <Capa foto={empresa.capa_url} cor={empresa.capa_cor} altura={130} />
      <Coluna gap="md" style={estilos.apresentacao}>
        <LogoEmpresa uri={empresa.logo_url} nome={nome} />
        <Coluna gap="xs">
          <Linha quebra>
            <Texto role="heading" peso="extrabold" style={estilos.nome}>
              {nome}
            </Texto>
            <Badge
              icone="shield-check"
              tom={nivel.cor}
              label={juntar([nivel.nome, !!nivel.pontos && `${nivel.pontos} pts`])}
            />
          </Linha>
          {slogan ? <Texto cor="secundario">{slogan}</Texto> : null}
          <Fatos
            fatos={[
              ['map-marker-outline', empresa.local],
              ['account-group-outline', empresa.tipo],
              ['calendar-blank-outline', desde && `No Brovela App desde ${desde}`],
            ]}
          />
        </Coluna>
        {bio ? <Texto tamanho="md">{bio}</Texto> : null}
        <Especialidades nomes={empresa.especialidades} />
        <Linha quebra>
          {whatsapp ? (
            <Button
              size="sm"
              icone="whatsapp"
              title="Chamar no WhatsApp"
              onPress={() => abrirLink(linkWhatsApp(whatsapp))}
              style={[estilos.contato, { backgroundColor: VERDE_DO_WHATSAPP }]}
            />
          ) : null}
          {email ? (
            <Button
              {...neutro}
              icone="email-outline"
              title="E-mail"
              rotulo="Enviar e-mail"
              onPress={() => abrirLink(linkEmail(email))}
            />
          ) : null}
          {site && abreFora(site) ? (
            <Button {...neutro} icone="web" title="Site" rotulo="Abrir o site" onPress={() => abrirLink(site)} />
          ) : null}
          {redes.map((link) => (
            <BotaoDeLink key={link.tipo + link.url} link={link} />
          ))}
        </Linha>
      </Coluna>
    </Cartao>
  );
}

/**
 * The figures come from stats, which the service gives only to the company's own people. For
 * anyone else numerosDe returns an empty list, and the card goes together with its note on who can
 * see it.
 */
function Numeros({ empresa }: Props) {
  const numeros = numerosDe(empresa);
  if (numeros.length === 0) return null;
  return (
    <Coluna>
      <Fatos fatos={[['lock-outline', 'Só a sua empresa vê estes números']]} />
      <Linha quebra style={estilos.numeros}>
        {numeros.map(({ valor, rotulo, icone }) => (
          <Cartao key={rotulo} style={estilos.numero}>
            <Ico name={icone} size={20} color="marca" />
            <Texto tipo="numero">{valor}</Texto>
            <Texto tipo="legenda">{rotulo}</Texto>
          </Cartao>
        ))}
      </Linha>
    </Coluna>
  );
}

/**
 * Either line may be missing: with opening hours but no area, the card has one row. It disappears
 * only when both are empty.
 */
function Informacoes({ empresa: { area_atendimento, horario_atendimento } }: Props) {
  // The label travels with its value through the filter, so a dropped row cannot shift the labels
  // of the others. It also serves as the key, so the labels must differ.
  const dados = [
    ['ÁREA DE ATENDIMENTO', area_atendimento],
    ['HORÁRIO DE ATENDIMENTO', horario_atendimento],
  ].filter(([, valor]) => valor);
  if (dados.length === 0) return null;
  return (
    <Cartao titulo="Informações" icone="map-marker-radius-outline">
      {dados.map(([rotulo, valor]) => (
        <Coluna key={rotulo} gap={0}>
          <Texto tipo="rotulo">{rotulo}</Texto>
          <Texto>{valor}</Texto>
        </Coluna>
      ))}
    </Cartao>
  );
}

/**
 * Two independent cards: either can show without the other, and with no team and no posts the
 * fragment is empty. Dividers go before each post but the first, so three posts have two.
 */
function NaRede({ empresa: { equipe, posts } }: Props) {
  // Both cards open their screens by id: a team member's id is passed as userId, a post's as
  // postId.
  const abrir = useAbrir();
  return (
    <>
      {equipe.length > 0 && (
        <Cartao titulo="Equipe no BrovelaBook" icone="account-group-outline">
          <Linha quebra gap="md">
            {equipe.map(({ id, nome, foto_url, cargo }) => (
              <Toque
                key={id}
                rotulo={`Perfil de ${nome}`}
                onPress={() => abrir('PerfilUsuario', { userId: id })}
                style={estilos.pessoa}
              >
                <Avatar name={nome} uri={resolveMediaUrl(foto_url)} size={42} />
                <Coluna flex gap={0}>
                  <Texto peso="semibold" linhas={1}>
                    {nome}
                  </Texto>
                  {cargo ? (
                    <Texto tipo="legenda" linhas={1}>
                      {cargo}
                    </Texto>
                  ) : null}
                </Coluna>
              </Toque>
            ))}
          </Linha>
        </Cartao>
      )}
      {posts.length > 0 && (
        <Cartao titulo="Últimas publicações no BrovelaBook" icone="post-outline">
          {posts.map(({ id, autor, corpo }, i) => (
            <Fragment key={id}>
              {i > 0 && <Divisa />}
              <Toque onPress={() => abrir('FeedPostDetail', { postId: id })}>
                <Texto peso="bold">{autor}</Texto>
                {corpo ? <Texto linhas={3}>{corpo}</Texto> : null}
              </Toque>
            </Fragment>
          ))}
        </Cartao>
      )}
    </>
  );
}

/**
 * The average joins the title only when there is one. The test is against null, so an average of 0
 * would still be shown. The stars are spoken as “4 de 5”, since a screen reader would make little
 * of the symbols.
 */
function Avaliacoes({ empresa: { avaliacoes, avaliacao_media: media } }: Props) {
  if (avaliacoes.length === 0) return null;
  return (
    <Cartao titulo={juntar(['Avaliações', media != null && `${comVirgula(media)} / 5`])} icone="star-outline">
      {avaliacoes.map(({ nome, nota, comentario }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: reviews have no id, and never move
        <Fragment key={i}>
          {i > 0 && <Divisa />}
          <Coluna gap={2}>
            <Linha>
              <Texto peso="bold" linhas={1} flex>
                {nome}
              </Texto>
              <Texto cor="aviso" aria-label={`${nota} de 5`}>
                {estrelas(nota)}
              </Texto>
            </Linha>
            {comentario ? <Texto cor="secundario">{`“${comentario}”`}</Texto> : null}
          </Coluna>
        </Fragment>
      ))}
    </Cartao>
  );
}

/**
 * The -44 is half of LogoEmpresa's default height of 88: with no top padding, the logo sits half
 * on the cover and half below it, so the two numbers go together. The flexBasis values are
 * starting widths: cards wrap when a row is full, and flexGrow shares out what is left of it.
 */
const estilos = StyleSheet.create({
  apresentacao: { padding: spacing.lg, paddingTop: 0, marginTop: -44 },
  nome: { fontSize: 22, flexShrink: 1 },
  contato: { flexGrow: 1, minHeight: ALVO, borderRadius: radius.md },
  numeros: { alignItems: 'stretch' },
  numero: { flexGrow: 1, flexBasis: 100, gap: 2, padding: spacing.md },
  pessoa: { flexGrow: 1, flexBasis: 150, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
