import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Input } from '@/ui/campos/Input';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { regrasDaSenha } from '../cadastro';
import { CampoSenha } from '../campos';
import { noite } from '../moldura';
import { BotaoVoltar, type PropsDoPasso, TituloDoPasso } from './pecas';

type Props = PropsDoPasso & { enviando: boolean; handleSubmit: () => void };

export function PassoAcesso({ form, campo, goStep, irAoFim, enviando, handleSubmit }: Props) {
  const [mostrar, setMostrar] = useState(false);
  const senha = {
    mostrar,
    aoAlternar: () => setMostrar(!mostrar),
    onFocus: irAoFim,
    autoComplete: 'new-password',
  } as const;
  const conferem = form.senha === form.senha_confirmation;
  return (
    <>
      <TituloDoPasso titulo="Seu acesso à plataforma" texto="E-mail e senha para entrar no Brovela App." />
      <Texto tipo="legenda" cor="branco" style={estilos.nota}>
        ℹ Após o cadastro, você receberá um e-mail de verificação. Confirme para ativar a conta.
      </Texto>
      <Input
        label="E-mail"
        {...campo('admin_email')}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
      />
      <CampoSenha {...senha} label="Senha (mínimo 8 caracteres)" {...campo('senha')} />
      {form.senha ? <Forca senha={form.senha} /> : null}
      <View style={{ gap: spacing.xs }}>
        <CampoSenha {...senha} label="Confirmar senha" {...campo('senha_confirmation')} />
        {form.senha_confirmation ? (
          <Texto tipo="legenda" cor={conferem ? noite.bom : noite.erro} exata role="status" style={estilos.confere}>
            {conferem ? 'Senhas conferem' : 'Senhas não conferem'}
          </Texto>
        ) : null}
      </View>
      <View style={{ gap: spacing.sm }}>
        <Button title="Criar minha conta" size="lg" fullWidth onPress={handleSubmit} loading={enviando} />
        <BotaoVoltar onPress={() => goStep(2)} />
      </View>
    </>
  );
}

const FORCAS = [
  { nome: '', cor: 'transparent' },
  { nome: 'Fraca', cor: noite.erro },
  { nome: 'Razoável', cor: palette.yellow },
  { nome: 'Boa', cor: '#60a5fa' },
  { nome: 'Forte', cor: noite.bom },
] as const;

/** How strong a password is; it only informs. */
function Forca({ senha }: { senha: string }) {
  const regras = regrasDaSenha(senha);
  const cumpridas = regras.filter(({ ok }) => ok).length;
  const forca = FORCAS[cumpridas] ?? FORCAS[0];
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={estilos.linha}>
        {regras.map(({ id }, i) => (
          <View key={id} style={[estilos.barra, i < cumpridas && { backgroundColor: forca.cor }]} />
        ))}
        <Texto tipo="legenda" peso="bold" cor={forca.cor} exata role="status" style={estilos.forca}>
          {forca.nome}
        </Texto>
      </View>
      <View style={estilos.regras}>
        {regras.map(({ id, curto, ok }) => (
          <PwdRule key={id} ok={ok} label={curto} />
        ))}
      </View>
    </View>
  );
}

const PwdRule = ({ ok, label }: { ok: boolean; label: string }) => (
  <View style={estilos.regra}>
    <View style={[estilos.ponto, ok && { backgroundColor: noite.bom }]} />
    <Texto tipo="legenda" cor={ok ? noite.bom : noite.segundo} exata>
      {label}
    </Texto>
  </View>
);

const estilos = StyleSheet.create({
  nota: { padding: spacing.md, borderRadius: radius.md, backgroundColor: 'rgba(0,183,194,.14)', overflow: 'hidden' },
  confere: { marginLeft: spacing.md },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  barra: { flex: 1, height: 5, borderRadius: radius.full, backgroundColor: noite.borda },
  forca: { minWidth: 72, textAlign: 'right' },
  regras: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.xs },
  regra: { flexDirection: 'row', alignItems: 'center', gap: 6, width: '50%' },
  ponto: { width: 7, height: 7, borderRadius: radius.full, backgroundColor: 'rgba(255,255,255,.3)' },
});
