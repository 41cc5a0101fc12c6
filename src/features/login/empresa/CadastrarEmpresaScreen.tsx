import { useCallback, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { publico } from '@/core/session/publico';
import { lerRecusa } from '@/core/session/recusa';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight } from '@/ui/tema/tema';
import { LegalLinks } from '../LegalLinks';
import { Alerta, Atalho, Cartao, Moldura, noite, Texto, useQueixa } from '../moldura';
import { ContaCriada } from './ContaCriada';
import { useBuscaDeCep, useBuscaDeCnpj } from './consultas';
import { PassoAcesso } from './PassoAcesso';
import { PassoEmpresa } from './PassoEmpresa';
import { PassoIdentidade } from './PassoIdentidade';
import { BarraDePassos } from './pecas';
import {
  type CadastroDaEmpresa,
  corpoDoCadastro,
  erroDoCadastro,
  faltaNoPasso,
  faltaParaEnviar,
  type Passo,
  VAZIO,
} from './regras';

export function CadastrarEmpresaScreen({ navigation }: PropsTela<'CadastrarEmpresa'>) {
  const { dados: form, mudar: guardar } = useFormulario(VAZIO);
  const [passo, setPasso] = useState<Passo>(1);
  const [enviando, setEnviando] = useState(false);
  const [criada, setCriada] = useState<{ naoEnviado: boolean; aviso: string }>();
  const { erro, setErro, recusar, rolagem, irAoTopo } = useQueixa();
  /** A complaint is out of date once the form changes. */
  const mudar = useCallback<typeof guardar>(
    (mudancas) => {
      setErro('');
      guardar(mudancas);
    },
    [guardar, setErro],
  );
  const cnpj = useBuscaDeCnpj(form, mudar);
  const cep = useBuscaDeCep(form.cep, mudar);

  const goStep = (destino: Passo) => {
    const falta = destino > passo && faltaNoPasso(passo, form);
    if (falta) return recusar(falta);
    setErro('');
    setPasso(destino);
    irAoTopo();
  };

  const handleSubmit = async () => {
    const falta = faltaParaEnviar(form);
    if (falta) return recusar(falta);
    setEnviando(true);
    setErro('');
    try {
      const { data } = await publico.post('/api/register', corpoDoCadastro(form));
      const aviso = data.message ?? '';
      setCriada({ naoEnviado: data.email_sent === false || aviso.includes('não pôde ser enviado'), aviso });
    } catch (falha) {
      recusar(erroDoCadastro(lerRecusa(falha).corpo));
    } finally {
      setEnviando(false);
    }
  };

  const voltar = () => navigation.goBack();
  if (criada)
    return (
      <Moldura chamada="CRIE SUA CONTA GRATUITAMENTE">
        <ContaCriada email={form.admin_email} {...criada} irAoLogin={voltar} />
      </Moldura>
    );

  const props = {
    form,
    mudar,
    campo: (nome: keyof CadastroDaEmpresa) => ({
      escuro: true,
      value: form[nome],
      onChangeText: (texto: string) => mudar({ [nome]: texto }),
    }),
    goStep,
    irAoFim: () => setTimeout(() => rolagem.current?.scrollToEnd(), 120),
  };
  return (
    <Moldura chamada="CRIE SUA CONTA GRATUITAMENTE" rolagem={rolagem}>
      <Text role="heading" style={estilos.titulo}>
        Crie sua conta <Text style={{ color: noite.realce }}>gratuitamente</Text>
      </Text>
      <Texto texto="Leva menos de 2 minutos. Sem cartão de crédito." />
      <BarraDePassos passo={passo} />
      <Cartao>
        {erro ? <Alerta texto={erro} /> : null}
        {passo === 1 && <PassoEmpresa {...props} cnpj={cnpj} cep={cep} />}
        {passo === 2 && <PassoIdentidade {...props} />}
        {passo === 3 && <PassoAcesso {...props} enviando={enviando} handleSubmit={handleSubmit} />}
      </Cartao>
      <LegalLinks cadastro />
      <Atalho titulo="Já tem conta? Entrar na plataforma →" onPress={voltar} />
    </Moldura>
  );
}

const estilos = StyleSheet.create({
  titulo: { color: noite.texto, fontSize: fontSize['3xl'], fontWeight: fontWeight.bold, lineHeight: 30 },
});
