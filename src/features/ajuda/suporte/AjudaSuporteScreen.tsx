import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  Alerta,
  Atalho,
  Cartao,
  IconeRedondo,
  Moldura,
  noite,
  Paragrafo,
  Rodape,
  Separador,
  Titulo,
} from '@/features/login/moldura';
import { abrirLink } from '@/platform/abrirLink';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { radius, spacing } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { linkEmail, linkWhatsApp } from '@/ui/textos/links';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { DUVIDAS, type PedidoDeAjuda, pedirAjuda } from './suporte';

/** Support for people who are not signed in. */
export function AjudaSuporteScreen({ navigation }: PropsTela<'AjudaSuporte'>) {
  const [enviado, setEnviado] = useState(false);
  return (
    <Moldura chamada="GESTÃO TÉCNICA PROFISSIONAL">
      <Coluna gap="md">
        <Badge icone="circle-medium" label="SUPORTE" bg={noite.borda} color={noite.realce} />
        <Texto role="heading" tamanho="5xl" peso="extrabold" cor="branco">
          Como podemos{'\n'}
          <Trecho cor={noite.realce} exata>
            te ajudar?
          </Trecho>
        </Texto>
        <Paragrafo texto="Resolvemos a maioria das dúvidas em menos de 1 hora. Use o formulário ou fale direto pelo WhatsApp." />
        <Cartao>
          {enviado ? <Confirmacao /> : <Formulario aoEnviar={() => setEnviado(true)} />}
          <Atalho titulo="Voltar para o login" onPress={navigation.goBack} />
        </Cartao>
        <Duvidas />
      </Coluna>
      <Rodape />
    </Moldura>
  );
}

function Formulario({ aoEnviar }: { aoEnviar: () => void }) {
  const [pedido, setPedido] = useState<PedidoDeAjuda>({ nome: '', contato: '', mensagem: '' });
  const [erro, setErro] = useState('');
  const enviar = useAcao(
    async () => {
      if (Object.values(pedido).some((texto) => !texto.trim())) return setErro('Preencha todos os campos.');
      setErro('');
      await pedirAjuda(pedido);
      aoEnviar();
    },
    { aoFalhar: () => setErro('Não foi possível enviar. Tente pelo WhatsApp ou e-mail.') },
  );
  const campo = (nome: keyof PedidoDeAjuda, label: string) => ({
    label,
    escuro: true,
    value: pedido[nome],
    onChangeText: (texto: string) => setPedido({ ...pedido, [nome]: texto }),
  });
  return (
    <>
      <Linha>
        <Ico name="headset" size={26} color={noite.realce} />
        <Titulo texto="Falar com suporte" />
      </Linha>
      <Paragrafo texto="Conta o que aconteceu. Respondemos o mais rápido possível." />
      <Linha style={{ alignItems: 'stretch' }}>
        <Canal
          icone="whatsapp"
          nome="WhatsApp"
          nota="Resposta rápida"
          link={linkWhatsApp(APP_CONFIG.supportWhatsApp, 'Olá, preciso de ajuda na Quarnel')}
        />
        <Canal
          icone="email-outline"
          nome="E-mail"
          nota={APP_CONFIG.supportEmail}
          link={linkEmail(APP_CONFIG.supportEmail, 'Ajuda — Quarnel')}
        />
      </Linha>
      <Separador texto="ou envie uma mensagem" />
      {erro ? <Alerta texto={erro} /> : null}
      <Input {...campo('nome', 'Seu nome')} />
      <Input {...campo('contato', 'E-mail ou telefone')} keyboardType="email-address" autoCapitalize="none" />
      <Input {...campo('mensagem', 'Descreva o problema com o máximo de detalhes')} multiline numberOfLines={4} />
      <Button title="Enviar mensagem" size="lg" fullWidth loading={enviar.ocupada} onPress={enviar.executar} />
    </>
  );
}

const Canal = ({ icone, nome, nota, link }: { icone: NomeIcone; nome: string; nota: string; link: string }) => (
  <Toque onPress={() => abrirLink(link)} style={[estilos.vidro, estilos.canal]}>
    <Ico name={icone} size={24} color={noite.realce} />
    <Texto peso="bold" cor="branco">
      {nome}
    </Texto>
    <Texto tamanho="xs" cor={noite.segundo} exata linhas={1} style={{ maxWidth: '100%' }}>
      {nota}
    </Texto>
  </Toque>
);

const Realce = ({ texto }: { texto: string }) => (
  <Trecho peso="bold" cor={noite.realce} exata>
    {texto}
  </Trecho>
);

const Confirmacao = () => (
  <Coluna centro gap="md" role="status" aria-live="polite" collapsable={false}>
    <IconeRedondo name="check" />
    <Titulo texto="Mensagem enviada!" />
    <Paragrafo centrado texto="Nossa equipe vai te responder o mais rápido possível." />
    <Texto cor={noite.segundo} exata style={[estilos.vidro, { alignSelf: 'stretch' }]}>
      <Realce texto="Tempo de resposta:" />
      {'\nWhatsApp: geralmente em minutos.\nE-mail / formulário: até '}
      <Realce texto="1 dia útil" />.
    </Texto>
  </Coluna>
);

function Duvidas() {
  const [aberta, setAberta] = useState<number>();
  return (
    <Coluna>
      <Texto role="heading" tipo="rotulo" cor={noite.segundo} exata>
        DÚVIDAS FREQUENTES
      </Texto>
      {DUVIDAS.map(({ pergunta, resposta }, i) => (
        <Toque
          key={pergunta}
          aria-expanded={i === aberta}
          onPress={() => setAberta(i === aberta ? undefined : i)}
          style={estilos.vidro}
        >
          <Linha>
            <Texto
              flex
              peso="semibold"
              cor={i === aberta ? noite.realce : noite.texto}
              exata
              linhas={i === aberta ? undefined : 2}
            >
              {pergunta}
            </Texto>
            <Texto tamanho="xs" cor={noite.segundo} exata>
              {i === aberta ? '▲' : '▼'}
            </Texto>
          </Linha>
          {i === aberta && <Paragrafo texto={resposta} />}
        </Toque>
      ))}
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  vidro: {
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
    borderColor: noite.borda,
    backgroundColor: noite.vidro,
  },
  canal: { flex: 1, alignItems: 'center', gap: 2 },
});
