/*
 * Draws the head of a member's profile and offers what can be done from there. Everything shown
 * comes from the `visita` the parent passes in; following and unfollowing first wait for the
 * service, then go back up through `mudar`, so relation and follower count change in one step and
 * the card keeps no copy of them. `sou_eu` separates one's own profile, with editing and the
 * company shortcut, from someone else's, with follow and message buttons.
 */
import { StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { confirmar } from '@/ui/folhas/confirmar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { flexao, juntar } from '@/ui/textos/formatos';
import { Coluna, Divisa, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { EM_SILENCIO } from '../constantes';
import { CargoEEmpresa } from '../pessoas/CargoEEmpresa';
import { convite, deixarDeSeguir, jaSegue, seguir } from '../pessoas/pessoas';
import { Selo } from '../pessoas/Selo';
import { Atalho, BotaoDeLink, Capa, Especialidades, Fatos, Moldura } from './pecas';
import { abrirConversaCom, type Visita } from './perfil';

/**
 * `mudar` takes a function from the former visit to the new one, so a change made after a wait
 * builds on the visit as it is by then.
 */
type Props = { userId: number; visita: Visita; mudar: (mudanca: (antes: Visita) => Visita) => void };

/** Who a member is, above their posts. */
export function CartaoDoPerfil({ userId, visita, mudar }: Props) {
  const tema = useTheme();
  const contorno = useContorno();
  const navegacao = useNavegacao();
  // As long as `fSora800` is empty the name is set in `extrabold`; once there is a font name the
  // weight is dropped, leaving the boldness to the font itself.
  const { fSora800 } = useSoraFont();
  const { perfil, seguidores, relacao } = visita;
  // `seguindo` falls back to 0 when it is undefined, so neither the counter nor its spoken label
  // reads "undefined".
  const { nome, sou_eu, cargo, empresa_nome, total_posts, seguindo = 0 } = perfil;
  // Called while rendering, it returns the press handler for one of the two lists. `nome` goes
  // along because the list's title is built from it.
  const verLista = (modo: 'seguidores' | 'seguindo') => () =>
    navegacao.navigate('SeguidoresLista', { userId, nome, modo });
  // Parts without data are left out altogether, so they take up no gap in the column. An empty bio
  // is the exception on one's own profile, where an invitation to write one takes its place. Links
  // are keyed by type and address together, so the same address under two types still gives two
  // keys.
  return (
    <View style={{ backgroundColor: tema.bgCard }}>
      <Capa foto={perfil.capa_url} cor={perfil.capa_cor} altura={96} />
      <Coluna gap="md" style={estilos.corpo}>
        <Linha style={estilos.topo}>
          <Moldura>
            <Avatar name={nome} uri={resolveMediaUrl(perfil.foto_url)} size={80} />
          </Moldura>
          <Botoes userId={userId} visita={visita} mudar={mudar} />
        </Linha>
        <Coluna gap="xs">
          <Linha quebra>
            <Texto
              role="heading"
              peso={fSora800 ? undefined : 'extrabold'}
              style={{ fontSize: 22, fontFamily: fSora800 }}
            >
              {nome}
            </Texto>
            <Selo selo={perfil.selo} sempre />
            {!sou_eu && (relacao === 'seguidor' || relacao === 'mutuo') && (
              <Badge size="sm" tom="neutro" label="Segue você" />
            )}
          </Linha>
          {cargo || empresa_nome ? (
            <Texto cor="secundario">
              <CargoEEmpresa cargo={cargo} empresa={empresa_nome} slug={perfil.empresa_slug} sublinhada />
            </Texto>
          ) : null}
          <Fatos
            fatos={[
              ['map-marker-outline', juntar([perfil.cidade, perfil.estado], ' - ')],
              ['phone-outline', perfil.telefone],
              ['calendar-blank-outline', perfil.desde && `Na rede desde ${perfil.desde}`],
            ]}
          />
        </Coluna>
        {perfil.bio ? <Texto tamanho="md">{perfil.bio}</Texto> : null}
        {!perfil.bio && sou_eu ? (
          <Toque
            rotulo="Escrever o Sobre você"
            onPress={() => navegacao.navigate('PerfilEditar')}
            style={[estilos.semBio, { borderColor: contorno }]}
          >
            <Ico name="pencil-outline" size={18} color="marca" />
            <Texto cor="secundario" flex>
              Conte em uma frase o que você faz. Ajuda a ser encontrado.
            </Texto>
          </Toque>
        ) : null}
        <Especialidades nomes={perfil.especialidades} />
        <Linha>
          <View style={estilos.contador}>
            <Contagem n={total_posts} de={flexao(total_posts, 'publicação', 'publicações')} />
          </View>
          <Toque
            rotulo={`${seguidores} seguidores. Ver lista`}
            onPress={verLista('seguidores')}
            style={estilos.contador}
          >
            <Contagem n={seguidores} de={flexao(seguidores, 'seguidor', 'seguidores')} />
          </Toque>
          <Toque rotulo={`Seguindo ${seguindo}. Ver lista`} onPress={verLista('seguindo')} style={estilos.contador}>
            <Contagem n={seguindo} de="seguindo" />
          </Toque>
        </Linha>
        {sou_eu ? (
          <Atalho
            icone="domain"
            texto="Perfil da minha empresa"
            rotulo="Abrir o perfil da minha empresa"
            onPress={() => navegacao.navigate('EmpresaPerfil')}
          />
        ) : null}
        {perfil.links.length > 0 && (
          <Linha quebra>
            {perfil.links.map((link) => (
              <BotaoDeLink key={link.tipo + link.url} link={link} />
            ))}
          </Linha>
        )}
      </Coluna>
      <Divisa />
    </View>
  );
}

/**
 * Returns a fragment and no box of its own, so number and word are laid out directly by the
 * `contador` around them, whether that is a plain view or something to press.
 */
const Contagem = ({ n, de }: { n: number; de: string }) => (
  <>
    <Texto tipo="titulo">{n}</Texto>
    <Texto tipo="legenda">{de}</Texto>
  </>
);

/**
 * Shows one of three sets: editing on one's own profile, the follow state once `jaSegue` holds,
 * and otherwise an invitation worded by `convite`. The message button needs a mutual relation, so
 * following in one direction does not bring it up.
 */
function Botoes({ userId, visita: { perfil, relacao }, mudar }: Props) {
  const navegacao = useNavegacao();
  const handleSeguir = useAcao(async () => {
    // The new relation is taken from the answer and not worked out here, unlike when unfollowing.
    const nova = await seguir(userId);
    // Counts on from the visit as it is now: 10 followers become 11, and a count reloaded during
    // the wait is kept as the base.
    mudar((antes) => ({ ...antes, relacao: nova, seguidores: antes.seguidores + 1 }));
  }, EM_SILENCIO);
  // Has no error handling of its own; it is awaited inside `confirmarDeixarDeSeguir`, whose
  // `useAcao` receives a failure. In that case `mudar` is not reached and the card stays as it
  // was.
  async function handleDeixarDeSeguir() {
    await deixarDeSeguir(userId);
    // Ending one's own follow leaves the other's untouched: `mutuo` becomes `seguidor`, and the
    // "Segue você" badge remains. From any other relation nothing is left, hence `nenhum`.
    const nova = relacao === 'mutuo' ? 'seguidor' : 'nenhum';
    // The lower bound matters when the loaded count is already 0, which would otherwise show as
    // -1.
    mudar((antes) => ({ ...antes, relacao: nova, seguidores: Math.max(0, antes.seguidores - 1) }));
  }
  const confirmarDeixarDeSeguir = useAcao(async () => {
    // `||` rather than `??`, so an empty name also gets the general wording.
    const texto = `Você vai deixar de seguir ${perfil.nome || 'este usuário'}.`;
    if (await confirmar('Deixar de seguir?', texto, { sim: 'Deixar de seguir', destrutivo: true }))
      await handleDeixarDeSeguir();
  }, EM_SILENCIO);
  const abrirChat = useAcao(
    async () => {
      // The chat screen needs the conversation's id, so it opens only after the answer; until then
      // the button shows that it is busy, and on a failure the user stays on the profile and gets
      // the message below.
      const conversaId = await abrirConversaCom(userId);
      navegacao.navigate('ChatConversa', {
        conversaId,
        outroNome: perfil.nome,
        outroFoto: resolveMediaUrl(perfil.foto_url),
      });
    },
    { mensagem: 'Não foi possível abrir a conversa.' },
  );

  // Shared by the buttons of this row. `as const` keeps `size` as the literal 'sm'; without it the
  // type would widen to `string`.
  const pequeno = { size: 'sm', style: estilos.botao } as const;
  return (
    <Linha flex quebra gap={6} style={estilos.botoes}>
      {perfil.sou_eu ? (
        <Button
          {...pequeno}
          variant="secondary"
          title="Editar perfil"
          onPress={() => navegacao.navigate('PerfilEditar')}
        />
      ) : jaSegue(relacao) ? (
        <>
          {relacao === 'mutuo' && (
            <Button
              {...pequeno}
              icone="message-text-outline"
              title="Mensagem"
              rotulo="Enviar mensagem"
              loading={abrirChat.ocupada}
              onPress={abrirChat.executar}
            />
          )}
          <Button
            {...pequeno}
            variant="secondary"
            title="Seguindo"
            rotulo="Seguindo. Toque para deixar de seguir"
            disabled={confirmarDeixarDeSeguir.ocupada}
            onPress={confirmarDeixarDeSeguir.executar}
          />
        </>
      ) : (
        <Button {...pequeno} title={convite(relacao)} loading={handleSeguir.ocupada} onPress={handleSeguir.executar} />
      )}
    </Linha>
  );
}

/**
 * The margins in `topo` and `botoes` belong together. The row starts 40 above the body, which
 * brings the picture up over the cover, and the buttons are pushed down by 50, so they begin 10
 * below the body's upper edge. `corpo` has no top padding because it would shift both; a change to
 * one of these numbers calls for a look at the others.
 */
const estilos = StyleSheet.create({
  corpo: { padding: spacing.lg, paddingTop: 0 },
  topo: { alignItems: 'flex-start', marginTop: -40, marginLeft: -4 },
  botoes: { justifyContent: 'flex-end', marginTop: 50 },
  botao: { borderRadius: radius.full },
  semBio: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: spacing.md,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
  contador: { flex: 1, alignItems: 'center' },
});
