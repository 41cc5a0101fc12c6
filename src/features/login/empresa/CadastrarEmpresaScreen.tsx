/*
 * Leads a company through a three-step sign-up and ends on ContaCriada. The form lives here rather
 * than in the steps, so entries survive moving back and forth. `goStep` checks the step being
 * left, and handleSubmit checks the form once more before the request. Typing and the CNPJ and CEP
 * lookups change the form through the same `mudar`, which also withdraws an outdated complaint.
 */
import { useCallback, useState } from 'react';
import { lerRecusa } from '@/core/session/recusa';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { LegalLinks } from '../LegalLinks';
import { Alerta, Atalho, Cartao, Moldura, noite, Paragrafo, useQueixa } from '../moldura';
import { cadastrarEmpresa } from '../pedidos';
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
  // Undefined until the service has created the account; from then on its presence replaces the
  // whole form.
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
  // Both lookups get `mudar` and not `guardar`, so data that they fill in clears the complaint
  // just as typing does.
  const cnpj = useBuscaDeCnpj(form, mudar);
  const cep = useBuscaDeCep(form.cep, mudar);

  const goStep = (destino: Passo) => {
    // Only a move forward is checked, and only against the current step: going from 1 to 2 tests
    // step 1, while going from 3 back to 1 tests nothing, so an incomplete step never traps
    // anyone.
    const falta = destino > passo && faltaNoPasso(passo, form);
    if (falta) return recusar(falta);
    setErro('');
    setPasso(destino);
    irAoTopo();
  };

  const { executar: handleSubmit, ocupada: enviando } = useAcao(
    async () => {
      // `goStep` checks a step when it is left for a later one, which does not happen with the
      // last step, so this check has to come before sending.
      const falta = faltaParaEnviar(form);
      if (falta) return recusar(falta);
      setErro('');
      const data = await cadastrarEmpresa(corpoDoCadastro(form));
      const aviso = data.message ?? '';
      // Either sign is enough: an explicit false or the phrase in the message. An answer without
      // `email_sent` and with the message "Conta criada." counts as sent.
      setCriada({ naoEnviado: data.email_sent === false || aviso.includes('não pôde ser enviado'), aviso });
    },
    {
      aoFalhar(falha) {
        recusar(erroDoCadastro(lerRecusa(falha).corpo));
      },
    },
  );

  const voltar = () => navigation.goBack();
  // This early return has to stay below the hooks, as React needs them called in the same order on
  // each render.
  if (criada)
    return (
      <Moldura chamada="CRIE SUA CONTA GRATUITAMENTE">
        <ContaCriada email={form.admin_email} {...criada} irAoLogin={voltar} />
      </Moldura>
    );

  const props = {
    form,
    mudar,
    // Gives an input its value and change handler by field name: `campo('cep')` reads `form.cep`
    // and, on typing, calls `mudar` with just that key.
    campo: (nome: keyof CadastroDaEmpresa) => ({
      escuro: true,
      value: form[nome],
      onChangeText: (texto: string) => mudar({ [nome]: texto }),
    }),
    goStep,
    // The end is worked out when the timer fires, so content rendered during those 120 ms is
    // included. `?.` covers a scroll view that is gone by then.
    irAoFim: () => setTimeout(() => rolagem.current?.scrollToEnd(), 120),
  };
  return (
    <Moldura chamada="CRIE SUA CONTA GRATUITAMENTE" rolagem={rolagem}>
      <Texto tamanho="3xl" peso="bold" cor="branco" role="heading">
        Crie sua conta{' '}
        <Trecho cor={noite.realce} exata>
          gratuitamente
        </Trecho>
      </Texto>
      <Paragrafo texto="Leva menos de 2 minutos. Sem cartão de crédito." />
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
