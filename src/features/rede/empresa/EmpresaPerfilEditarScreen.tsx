/*
 * Loads the signed-in user's company page for editing and sends back whoever may not edit it or
 * could not load it. The loaded data becomes a form once, kept twice: as it was on opening and as
 * it now stands. Fields write to the second copy, and saving passes both on, so that the user's
 * own changes can be told from what a colleague saved meanwhile. A new logo goes out as soon as it
 * is picked, without waiting for the save. The completeness card leads each unfinished step to a
 * picker, to another screen or to a section whose position was noted at layout.
 */
import { useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, View } from 'react-native';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor, Marcacao } from '@/ui/campos/Marcacao';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { abrir } from '@/ui/navegacao/abrir';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import { CampoContado, Secao, TelaDeEdicao } from '../edicao';
import { EditorDeCapa, useFotoDaCapa } from '../perfil/EditorDeCapa';
import { SinalDeCamera } from '../perfil/pecas';
import { CartaoDeCompletude } from './CartaoDeCompletude';
import {
  abrirFormulario,
  buscarParaEditar,
  type Formulario,
  mudarLogo,
  type ParaEditar,
  queixasDe,
  salvarPagina,
  sitesPossiveis,
  telefoneSugerido,
} from './formulario';
import { LogoEmpresa } from './LogoEmpresa';

/**
 * The keys are the values stored in tipo_conta; 'empresa' is also what abrirFormulario falls back
 * to when the service gives none, so that key has to stay in this list.
 */
const TIPOS_DE_CONTA = [
  { key: 'empresa', label: 'Empresa' },
  { key: 'profissional', label: 'Autônomo / MEI' },
];

export function EmpresaPerfilEditarScreen({ navigation }: PropsTela<'EmpresaPerfilEditar'>) {
  const { dados, estado } = useConsulta(buscarParaEditar);
  // Missing data is not a refusal, so this stays false while the query runs. Once data is there
  // the flag must be exactly true: an absent pode_editar counts as no permission.
  const proibido = dados !== undefined && dados.empresa.pode_editar !== true;
  const falhou = estado === 'falhou';
  // Alerting and leaving are side effects, so they wait for an effect instead of running during
  // render. Both conditions are plain booleans, so an ordinary rerender does not repeat the alert.
  useEffect(() => {
    if (!proibido && !falhou) return;
    if (proibido) alertar('Sem permissão', 'Só o administrador edita o perfil da empresa.');
    else alertar('Erro', 'Não foi possível abrir o perfil da empresa.');
    navigation.goBack();
  }, [proibido, falhou, navigation]);
  // Edicao mounts only when there is data, which lets its state initialisers read it directly. The
  // spinner also covers the moment between a refusal and the return to the former screen.
  return dados && !proibido ? <Edicao dados={dados} /> : <Loading fullscreen />;
}

/**
 * State here is seeded from dados at mounting and does not follow it afterwards, so a later load
 * cannot overwrite what the user is typing. The lists of specialities and sites, by contrast, are
 * read from dados at each render.
 */
function Edicao({ dados }: { dados: ParaEditar }) {
  const navegacao = useNavegacao();
  // State without a setter: the form as first opened, fixed for the life of the screen. It is the
  // base that salvarPagina compares with; if it moved to newer data, fields the user never touched
  // would look changed.
  const [aoAbrir] = useState(() => abrirFormulario(dados));
  const [form, setForm] = useState(aoAbrir);
  // Merges into the latest state, not the one this render saw, so two changes made before the next
  // render both survive.
  const mudar = (mudanca: Partial<Formulario>) => setForm((antes) => ({ ...antes, ...mudanca }));
  // Builds the props that tie one text field to the form. The two excluded names hold a boolean
  // and a list, which a text input cannot show.
  const campo = (
    nome: Exclude<keyof Formulario, 'perfil_publico' | 'especialidades'>,
    label: string,
    maxLength: number,
  ) => ({
    label,
    maxLength,
    value: form[nome],
    onChangeText: (texto: string) => mudar({ [nome]: texto }),
  });
  // An empty string means that there is nothing to offer, either because the account has no such
  // value or because the offer was taken.
  const [sugestoes, setSugestoes] = useState({
    whatsapp: telefoneSugerido(dados.sugestoes?.whatsapp),
    email_contato: dados.sugestoes?.email ?? '',
  });
  // The link shows while there is a suggestion and the field is blank; spaces alone count as
  // blank. It therefore disappears at the first letter typed and returns if the user clears the
  // field without having used it.
  const sugerir = (nome: keyof typeof sugestoes, oQue: string) =>
    sugestoes[nome] && !form[nome].trim() ? (
      <Link
        texto={`Usar ${oQue} da minha conta: ${sugestoes[nome]}`}
        onPress={() => {
          mudar({ [nome]: sugestoes[nome] });
          // Once used, the suggestion is dropped, so clearing the field later does not bring the
          // link back.
          setSugestoes({ ...sugestoes, [nome]: '' });
        }}
      />
    ) : null;

  const capa = useFotoDaCapa('/empresa-perfil-meu', dados.empresa.capa_url);
  // Logo and completeness share one state because mudarLogo returns both from the same answer, and
  // a new logo can change the completeness too.
  const [{ logo, completude }, setDoServico] = useState({ logo: dados.empresa.logo_url, completude: dados.completude });
  const trocarLogo = useAcao(
    async () => {
      // Asks for a square crop. When no image comes back nothing is sent, and the logo on show
      // stays.
      const imagem = await escolherImagem({ recorte: [1, 1], qualidade: 0.9 });
      if (imagem) setDoServico(await mudarLogo(imagem.uri));
    },
    { mensagem: 'Não foi possível enviar a logo.' },
  );
  const salvar = useAcao(
    async () => {
      // A refused save throws here, so the screen stays open with the form intact and queixasDe
      // turns the error into the message.
      await salvarPagina(form, aoAbrir);
      // The user may have moved on while the save was under way; going back then would close some
      // other screen.
      if (navegacao.isFocused()) navegacao.goBack();
    },
    { titulo: 'Confira os campos', mensagem: queixasDe },
  );

  const rolagem = useRef<ScrollView>(null);
  // A ref, since noting a position must not cause a render. Every render gets the same Map.
  const topos = useRef(new Map<string, number>()).current;
  /** Marks the section in which these steps are done. */
  const lugarDe = (...itens: string[]) => ({
    // The y is measured from the parent view, so the marked Views need to stay at the top level of
    // the page: nested deeper, it would no longer serve as a scroll offset. Steps of one section
    // share its position.
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      for (const item of itens) topos.set(item, nativeEvent.layout.y);
    },
  });
  // Steps that no section here can complete are dealt with first; the rest scroll to 12 above
  // their section. One noted at 640 gives 628, one at 5 gives 0 instead of a negative offset, and
  // an unknown step goes to the top.
  function irPara(item: string) {
    if (item === 'logo') void trocarLogo.executar();
    else if (item === 'capa') void capa.trocarCapa.executar();
    else if (item === 'cidade') navegacao.navigate('EmpresaConfig');
    else rolagem.current?.scrollTo({ y: Math.max(0, (topos.get(item) ?? 0) - 12) });
  }

  const { especialidades } = form;
  return (
    <TelaDeEdicao titulo="Perfil da empresa" acao={salvar}>
      <Pagina ref={rolagem}>
        <EditorDeCapa
          capa={capa}
          cor={form.capa_cor}
          aoMudarCor={(capa_cor) => mudar({ capa_cor })}
          nome={form.nome_fantasia || 'Sua empresa'}
          apoio="Toque na logo ou na capa para trocar."
          nota="Foto larga fica melhor. Sem foto, vale a cor. Logo e capa são exibidas na sua página pública."
          retrato={
            <Toque rotulo="Trocar a logo da empresa" onPress={trocarLogo.executar}>
              <LogoEmpresa uri={logo} nome={form.nome_fantasia} />
              <SinalDeCamera ocupado={trocarLogo.ocupada} />
            </Toque>
          }
        />
        <CartaoDeCompletude completude={completude} irPara={irPara} />
        <View {...lugarDe('nome', 'bio')}>
          <Secao icone="domain" titulo="Dados da empresa" descricao="Aparecem no topo da sua página pública.">
            <Input {...campo('nome_fantasia', 'Nome fantasia / nome comercial', 200)} />
            <Segmentos
              opcoes={TIPOS_DE_CONTA}
              valor={form.tipo_conta}
              aoMudar={(tipo_conta) => mudar({ tipo_conta })}
            />
            <CampoContado
              label="Apresentação (até 800 caracteres)"
              linhas={4}
              limite={800}
              valor={form.bio}
              aoMudar={(bio) => mudar({ bio })}
            />
          </Secao>
        </View>
        <View {...lugarDe('especialidades')}>
          <Secao icone="tools" titulo="Especialidades" descricao="Marque o que a empresa atende.">
            <Linha quebra>
              {dados.edicao.todas_especialidades.map(({ id, nome }) => {
                const marcada = especialidades.includes(id);
                // With [3, 7] chosen, tapping 7 leaves [3] and tapping 9 gives [3, 7, 9]. A new
                // array is built each time, so the copy kept from opening is not altered. Matching
                // is strict, so both lists must give an id in the same type.
                const outras = especialidades.filter((outra) => outra !== id);
                return (
                  <Chip
                    key={id}
                    role="checkbox"
                    label={nome}
                    icone={marcada ? 'check' : undefined}
                    selected={marcada}
                    onPress={() => mudar({ especialidades: marcada ? outras : [...outras, id] })}
                  />
                );
              })}
            </Linha>
          </Secao>
        </View>
        <View {...lugarDe('atendimento')}>
          <Secao icone="map-marker-radius-outline" titulo="Atendimento" descricao="Onde e quando a empresa atende.">
            <Input {...campo('area_atendimento', 'Área de atendimento', 200)} />
            <Input {...campo('horario_atendimento', 'Horário de atendimento', 160)} />
          </Secao>
        </View>
        <View {...lugarDe('whatsapp', 'email')}>
          <Secao icone="phone-outline" titulo="Contato" descricao="WhatsApp e e-mail só aparecem para quem tem conta.">
            <Input {...campo('whatsapp', 'WhatsApp', 20)} keyboardType="phone-pad" />
            {sugerir('whatsapp', 'o telefone')}
            <Input
              {...campo('email_contato', 'E-mail de contato', 191)}
              keyboardType="email-address"
              autoCapitalize="none"
            />
            {sugerir('email_contato', 'o e-mail')}
            <Texto tipo="legenda">{'Instagram, Facebook e YouTube vêm de Configurações > Empresa.'}</Texto>
          </Secao>
        </View>
        <View {...lugarDe('site')}>
          <Secao
            icone="web"
            titulo="Site"
            descricao="Escolha qual endereço aparece na sua página. Se você mudar o Meu Site, ele acompanha."
          >
            {sitesPossiveis(dados).map(({ origem, ...opcao }) => (
              <Marcacao
                key={origem}
                unica
                {...opcao}
                valor={origem === form.site_origem}
                aoMudar={() => mudar({ site_origem: origem })}
              />
            ))}
            {form.site_origem === 'outro' && (
              <Input
                {...campo('site_url', 'Endereço do site (https://…)', 250)}
                keyboardType="url"
                autoCapitalize="none"
              />
            )}
            {dados.site?.opcoes?.existe === false && (
              <Link
                texto="Você ainda não tem site. Criar o meu site grátis"
                onPress={() => abrir(navegacao, 'MeuSite')}
              />
            )}
          </Secao>
        </View>
        <Secao icone="lock-outline" titulo="Privacidade">
          <LinhaDeInterruptor
            titulo="Perfil público"
            dica="A página fica visível no Google. Desligado, só quem é da empresa vê."
            valor={form.perfil_publico}
            aoMudar={(perfil_publico) => mudar({ perfil_publico })}
          />
        </Secao>
      </Pagina>
    </TelaDeEdicao>
  );
}
