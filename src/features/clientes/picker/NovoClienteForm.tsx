/*
 * Collects the data of a new client in a sheet, saves it and hands the saved client to the picker
 * as its choice. One `useFormulario` state feeds the names, the document, the contact fields and
 * the address section, so saving reads it all from `dados`. Saving first checks the data, then
 * writes to the database, and only then calls `aoSalvar`, with which the picker closes the sheet.
 * A refusal and a failed write share the message above the buttons.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { Formulario } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { spacing } from '@/ui/tema/tema';
import { mascaraDocumento, maskPhone } from '@/ui/textos/mascaras';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { CartoesDeTipo } from '../cadastro/CartoesDeTipo';
import { BotaoDaAgenda } from '../cadastro/campos';
import { EnderecoDoNovoCliente } from './EnderecoDoNovoCliente';
import type { ClienteEscolhido } from './escolhido';
import { novoCliente, queixaDoNovoCliente, salvarNovoCliente } from './novoCliente';

type Props = { nomeInicial: string; aoSalvar: (cliente: ClienteEscolhido) => void; aoFechar: () => void };

/** Registers a client without leaving the record that needs one. */
export function NovoClienteForm({ nomeInicial, aoSalvar, aoFechar }: Props) {
  // The name typed in the search lands in `nome`, the field of a person, because a new form starts
  // as 'pf'. Switching to a company shows `razao_social`, which starts empty.
  const form = useFormulario(() => novoCliente(nomeInicial));
  const { dados, alterado, mudar, campo } = form;
  const [erro, setErro] = useState('');
  const empresa = dados.tipo === 'pj';

  const salvar = useAcao(
    async () => {
      const queixa = queixaDoNovoCliente(dados);
      // Also clears the message of the attempt before, since no complaint becomes an empty text.
      setErro(queixa ?? '');
      if (queixa) return;
      const cliente = await salvarNovoCliente(await getDb(), dados);
      Keyboard.dismiss();
      // Comes after the write, because the choice needs the id that the write returns.
      aoSalvar(cliente);
    },
    { aoFalhar: (falha) => setErro(getErrorMessage(falha) || 'Não foi possível salvar o cliente.') },
  );
  // Used by the sheet and its header; the Cancelar button calls `aoFechar` directly and so asks
  // nothing.
  const fechar = fecharComPergunta(alterado, aoFechar);

  // Changing the type empties the document, whose mask and check depend on the type: 11 digits for
  // a CPF, 14 for a CNPJ. `BotaoDaAgenda` replaces the telephone, but gives its name only to a
  // person whose `nome` is still blank. That is decided on `antes`, the values handed to the
  // update, not on the `dados` of the render.
  return (
    <Folha visible alta veuFecha={false} onClose={fechar}>
      <CabecalhoDaFolha titulo="Novo cliente" subtitulo="Preencha os dados e salve" aoFechar={fechar} />
      <Formulario
        rodape={
          <>
            {erro ? <Aviso tom="perigo" texto={erro} /> : null}
            <View style={estilos.rodape}>
              <Button title="Cancelar" variant="secondary" onPress={aoFechar} />
              <Button
                title="Salvar e selecionar"
                loading={salvar.ocupada}
                onPress={salvar.executar}
                style={comLargura(160)}
              />
            </View>
          </>
        }
      >
        <View style={estilos.campos}>
          <CartoesDeTipo escolhido={dados.tipo} aoEscolher={(tipo) => mudar({ tipo, cpf_cnpj: '' })} />
          <Texto tipo="destaque" style={estilos.titulo}>
            Dados pessoais
          </Texto>
          {empresa ? (
            <>
              <Input {...campo('razao_social', 'Razão social *')} autoCapitalize="words" autoCorrect={false} />
              <Input
                {...campo('nome_fantasia', 'Nome fantasia / contato')}
                autoCapitalize="words"
                autoCorrect={false}
              />
            </>
          ) : (
            <Input {...campo('nome', 'Nome completo *')} autoCapitalize="words" autoCorrect={false} />
          )}
          <LadoALado>
            <Input
              {...campo('cpf_cnpj', empresa ? 'CNPJ' : 'CPF', (texto) => mascaraDocumento(texto, dados.tipo))}
              keyboardType="number-pad"
              containerStyle={comLargura(140)}
            />
            <Input
              {...campo('telefone', 'Telefone', maskPhone)}
              keyboardType="phone-pad"
              containerStyle={comLargura(180)}
              rightIcon={
                <BotaoDaAgenda
                  aplicar={(telefone, nome) =>
                    mudar((antes) => ({
                      telefone: maskPhone(telefone),
                      nome: antes.tipo === 'pf' && !antes.nome.trim() ? nome : antes.nome,
                    }))
                  }
                />
              }
            />
          </LadoALado>
          <Input {...campo('email', 'E-mail')} keyboardType="email-address" autoCapitalize="none" autoCorrect={false} />
          <EnderecoDoNovoCliente {...form} />
        </View>
      </Formulario>
    </Folha>
  );
}

const estilos = StyleSheet.create({
  campos: { gap: spacing.md, paddingVertical: spacing.sm },
  titulo: { flexShrink: 1 },
  rodape: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, paddingTop: spacing.sm },
});
