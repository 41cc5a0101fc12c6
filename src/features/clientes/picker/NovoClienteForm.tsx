import { useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { getErrorMessage } from '@/core/session/api';
import { Formulario } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { comLargura, LadoALado } from '@/ui/campos/LadoALado';
import { useFormulario } from '@/ui/campos/useFormulario';
import { CabecalhoDaFolha } from '@/ui/folhas/CabecalhoDaFolha';
import { Folha } from '@/ui/folhas/Folha';
import { corTexto, fontSize, fontWeight, palette, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { mascaraDocumento, maskPhone } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { CartoesDeTipo } from '../cadastro/CartoesDeTipo';
import { BotaoDaAgenda } from '../cadastro/campos';
import { EnderecoDoNovoCliente } from './EnderecoDoNovoCliente';
import type { ClienteEscolhido } from './escolhido';
import { novoCliente, queixaDoNovoCliente, salvarNovoCliente } from './novoCliente';

type Props = { nomeInicial: string; aoSalvar: (cliente: ClienteEscolhido) => void; aoFechar: () => void };

/** Registers a client without leaving the record that needs one. */
export function NovoClienteForm({ nomeInicial, aoSalvar, aoFechar }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const form = useFormulario(() => novoCliente(nomeInicial));
  const { dados, mudar, campo } = form;
  const [salvando, setSalvando] = useState(false);
  const [erro, setErro] = useState('');
  const empresa = dados.tipo === 'pj';

  const salvar = async () => {
    const queixa = queixaDoNovoCliente(dados);
    setErro(queixa ?? '');
    if (queixa) return;
    setSalvando(true);
    try {
      const cliente = await salvarNovoCliente(await getDb(), dados);
      Keyboard.dismiss();
      aoSalvar(cliente);
    } catch (falha) {
      setErro(getErrorMessage(falha) || 'Não foi possível salvar o cliente.');
      setSalvando(false);
    }
  };

  return (
    <Folha visible alta veuFecha={false} onClose={aoFechar}>
      <CabecalhoDaFolha titulo="Novo cliente" subtitulo="Preencha os dados e salve" aoFechar={aoFechar} />
      <Formulario
        rodape={
          <>
            {erro ? (
              <View role="alert" aria-live="polite" style={estilos.erro}>
                <Text style={{ color: corTexto('#dc2626', escuro), fontSize: fontSize.base }}>{erro}</Text>
              </View>
            ) : null}
            <View style={estilos.rodape}>
              <Button title="Cancelar" variant="secondary" onPress={aoFechar} />
              <Button title="Salvar e selecionar" loading={salvando} onPress={salvar} style={{ flex: 1 }} />
            </View>
          </>
        }
      >
        <View style={estilos.campos}>
          <CartoesDeTipo escolhido={dados.tipo} aoEscolher={(tipo) => mudar({ tipo, cpf_cnpj: '' })} />
          <Text style={[estilos.titulo, { color: tema.text }]}>Dados pessoais</Text>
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
  titulo: { flexShrink: 1, fontSize: fontSize.md, fontWeight: fontWeight.bold },
  rodape: { flexDirection: 'row', gap: spacing.sm, paddingTop: spacing.sm },
  erro: { padding: spacing.md, borderRadius: radius.md, backgroundColor: `${palette.red}1f` },
});
