/*
 * Edits the signed-in user's own profile, with two ways of saving side by side. Text, colour,
 * privacy switches and links gather in one form object, and nothing of it reaches the service
 * until the save action sends it whole. The cover and the profile photo are uploaded as soon as
 * they are chosen and keep their own state outside the form. The screen first loads the profile,
 * then mounts the editor, which takes a snapshot of the starting values and compares the form with
 * it to tell whether there is unsaved work. Child sections hold no copy of the form: they receive
 * values and report changes upwards.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { trocarFoto as enviarFoto } from '@/features/perfil/perfil';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor } from '@/ui/campos/Marcacao';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { abrir } from '@/ui/navegacao/abrir';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useSairSemSalvar } from '@/ui/tela/useSairSemSalvar';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Chip } from '@/ui/widgets/Chip';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { CampoContado, Secao, TelaDeEdicao } from '../edicao';
import { AvisosDaRede } from './AvisosDaRede';
import { EditorDeCapa, useFotoDaCapa } from './EditorDeCapa';
import { abrirFormulario, addLink, type Formulario, salvarPerfilSocial, usarRedesDaEmpresa } from './formulario';
import { Moldura, SinalDeCamera } from './pecas';
import { buscarPerfil, type LinkSocial, type Perfil, TIPOS_DE_LINK, tipoDeLink } from './perfil';

/** There is no form before the profile has loaded: saving an empty one would erase it. */
export function PerfilEditarScreen() {
  // Zero stands for no signed-in user, and the query below stays inactive for it.
  const userId = useAppStore(({ user }) => user?.id ?? 0);
  const consulta = useConsulta(() => buscarPerfil(userId), { assunto: [userId], ativa: userId !== 0 });
  // Data is checked before anything else, so the editor stays mounted while the query holds a
  // profile, and the loading view serves only the time before that.
  if (consulta.dados) return <Edicao perfil={consulta.dados} />;
  return (
    <TelaDeEdicao titulo="Editar perfil">
      <Carga carga={consulta}>{() => null}</Carga>
    </TelaDeEdicao>
  );
}

function Edicao({ perfil }: { perfil: Perfil }) {
  const navegacao = useNavegacao();
  const contorno = useContorno();
  // The starting values are built once and never replaced, so they remain the reference for
  // unsaved changes even if the perfil prop is renewed by a later load.
  const [salvo] = useState(() => abrirFormulario(perfil));
  const [form, setForm] = useState(salvo);
  // Merges into the latest form and not the one of this render, so two changes made in quick
  // succession both survive.
  const mudar = (mudanca: Partial<Formulario>) => setForm((antes) => ({ ...antes, ...mudanca }));
  // Compares by content, so typing a letter and deleting it again counts as unchanged. This works
  // because both objects have their keys in the same order, which the spread in mudar preserves.
  // The order of the links matters too: removing one and adding it back at the end counts as a
  // change.
  const alterado = JSON.stringify(form) !== JSON.stringify(salvo);
  const { liberar } = useSairSemSalvar(alterado, { texto: 'Você mudou o perfil e ainda não salvou.' });

  // The photo is outside the form, so changing it does not mark the page as unsaved.
  const capa = useFotoDaCapa('/perfil-social', perfil.capa_url);
  // Holds the address as the service gives it. It is resolved to a full one only where the avatar
  // is drawn.
  const [foto, setFoto] = useState(perfil.foto_url);
  const trocarFoto = useAcao(
    async () => {
      const imagem = await escolherImagem({ recorte: [1, 1], qualidade: 0.85 });
      // No image chosen means no upload, and the photo on screen stays as it was.
      if (imagem) setFoto(await enviarFoto(imagem.uri));
    },
    { mensagem: 'Não foi possível enviar a foto.' },
  );
  const handleSalvar = useAcao(
    async () => {
      // The order matters. The guard is released only after the save has succeeded, so a failed
      // save keeps both the form and the warning on leaving. It must be released before going
      // back, because the form still differs from the starting snapshot at that moment.
      await salvarPerfilSocial(form);
      liberar();
      // The user may have moved to another screen while the request ran, and going back then would
      // close the wrong one.
      if (navegacao.isFocused()) navegacao.goBack();
    },
    { mensagem: 'Não foi possível salvar. Verifique os links (precisam ser URLs completas).' },
  );
  // The phone number is shown here but is not part of the form. It is changed on the account
  // screen, so this link leads there.
  function irParaMinhaConta() {
    liberar(); // the network's screens close as it is left
    abrir(navegacao, 'Perfil');
  }

  // Follows the form alone, so it can say that all is saved right after a new photo has been
  // uploaded.
  const situacao = (
    <Texto tipo="legenda" tamanho="xs" cor={alterado ? 'aviso' : undefined}>
      {alterado ? 'Alterações não salvas' : 'Tudo salvo'}
    </Texto>
  );
  return (
    <TelaDeEdicao titulo="Editar perfil" situacao={situacao} acao={handleSalvar}>
      <Pagina>
        <Texto cor="secundario">
          É assim que as pessoas veem você no BrovelaBook. Toque na capa ou na foto para trocar.
        </Texto>
        <EditorDeCapa
          capa={capa}
          cor={form.capaCor}
          aoMudarCor={(capaCor) => mudar({ capaCor })}
          nome={perfil.nome}
          apoio={juntar([perfil.cargo, perfil.empresa_nome])}
          nota="Foto larga fica melhor. Sem foto de capa, vale a cor escolhida."
          retrato={
            <Toque rotulo="Trocar foto de perfil" onPress={trocarFoto.executar}>
              <Moldura>
                <Avatar name={perfil.nome} uri={resolveMediaUrl(foto)} size={80} />
              </Moldura>
              <SinalDeCamera ocupado={trocarFoto.ocupada} />
            </Toque>
          }
        />
        <Secao
          icone="account-outline"
          titulo="Sobre você"
          descricao="Uma frase sobre o que você faz ajuda a ser encontrado."
        >
          <CampoContado
            label="Apresentação"
            linhas={3}
            limite={280}
            alerta={270}
            valor={form.bio}
            aoMudar={(bio) => mudar({ bio })}
          />
          <Linha>
            <Input
              label="Cidade"
              value={form.cidade}
              onChangeText={(cidade) => mudar({ cidade })}
              containerStyle={{ flex: 2 }}
            />
            <Input
              label="UF"
              maxLength={2}
              autoCapitalize="characters"
              value={form.estado}
              onChangeText={(uf) => mudar({ estado: uf.toUpperCase() })}
              containerStyle={{ flex: 1 }}
            />
          </Linha>
          <Linha gap="md" style={[estilos.telefone, { borderColor: contorno }]}>
            <Ico name="phone-outline" size={20} color="secundario" />
            <Coluna flex gap={0}>
              <Texto>{perfil.telefone || 'Nenhum telefone cadastrado'}</Texto>
              <Link
                texto="Alterar em Minha conta"
                rotulo="Alterar telefone em Minha conta"
                onPress={irParaMinhaConta}
              />
            </Coluna>
          </Linha>
        </Secao>
        <Links links={form.links} daEmpresa={perfil.sugestoes?.links ?? []} aoMudar={(links) => mudar({ links })} />
        <Secao icone="lock-outline" titulo="Privacidade" descricao="Você decide o que quem não tem conta pode ver.">
          <LinhaDeInterruptor
            titulo="Perfil visível para todos"
            dica="Aparece para visitantes sem login e no Google, só com seu nome e a inicial do sobrenome. Desligado, só quem tem conta vê."
            valor={form.perfilPublico}
            aoMudar={(perfilPublico) => mudar({ perfilPublico })}
          />
          <LinhaDeInterruptor
            titulo="Mostrar meu telefone"
            dica="Exibe o número de Minha conta no seu perfil."
            valor={form.telefonePublico}
            aoMudar={(telefonePublico) => mudar({ telefonePublico })}
          />
        </Secao>
        <AvisosDaRede />
      </Pagina>
    </TelaDeEdicao>
  );
}

type PropsDosLinks = { links: LinkSocial[]; daEmpresa: LinkSocial[]; aoMudar: (links: LinkSocial[]) => void };

/**
 * Lists one field per link and one chip per kind still missing. It changes nothing by itself: each
 * edit builds a whole new list from the links prop and hands it to aoMudar, so the form stays the
 * single holder of the links.
 */
function Links({ links, daEmpresa, aoMudar }: PropsDosLinks) {
  // Copied to local state so that the offer can be withdrawn once used, without touching the
  // profile it came from.
  const [sugeridos, setSugeridos] = useState(daEmpresa);
  function usar() {
    // Only the form is filled here, which is why the alert asks the user to check and save.
    // Emptying the suggestions afterwards makes the notice disappear.
    aoMudar(usarRedesDaEmpresa(links, sugeridos));
    setSugeridos([]);
    alertar('Redes preenchidas', 'Confira e toque em Salvar.');
  }
  // Links are found by kind and not by position, which relies on there being at most one of each
  // kind. With two of the same kind both would take the new address.
  const updateLinkUrl = (tipo: string, url: string) =>
    aoMudar(links.map((link) => (link.tipo === tipo ? { ...link, url } : link)));
  // Removing a link makes its kind missing again, so its chip comes back below and the field can
  // be restored empty.
  const removeLink = (tipo: string) => aoMudar(links.filter((link) => link.tipo !== tipo));
  // A link with an empty address still counts as present, so its kind is not offered twice while
  // the user has yet to type.
  const faltam = TIPOS_DE_LINK.filter(({ tipo }) => !links.some((link) => link.tipo === tipo));
  return (
    <Secao icone="link-variant" titulo="Redes e links" descricao="Aparecem como ícones no seu perfil.">
      {sugeridos.length > 0 && (
        <Aviso tom="marca" icone="domain" texto="Sua empresa já tem redes cadastradas. Quer usar aqui?">
          <Link texto="Usar" rotulo="Usar as redes da minha empresa" onPress={usar} />
        </Aviso>
      )}
      {links.map(({ tipo, url }) => {
        // A kind outside the known list still gets a field, labelled with the kind itself and a
        // generic icon.
        const { label, icone } = tipoDeLink(tipo);
        return (
          <Input
            key={tipo}
            label={label}
            keyboardType="url"
            autoCapitalize="none"
            value={url}
            onChangeText={(nova) => updateLinkUrl(tipo, nova)}
            leftIcon={<Ico name={icone} size={22} color="marca" />}
            rightIcon={<BotaoDeIcone icone="close" rotulo={`Remover ${label}`} onPress={() => removeLink(tipo)} />}
          />
        );
      })}
      {faltam.length > 0 && (
        <Linha quebra>
          {faltam.map(({ tipo, label, icone }) => (
            <Chip
              key={tipo}
              role="button"
              label={label}
              icone={icone}
              selected={false}
              onPress={() => aoMudar(addLink(links, tipo))}
            />
          ))}
        </Linha>
      )}
    </Secao>
  );
}

const estilos = StyleSheet.create({
  telefone: { padding: spacing.md, paddingBottom: 6, borderWidth: 1, borderStyle: 'dashed', borderRadius: radius.md },
});
