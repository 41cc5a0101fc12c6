import { useRef, useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, Text, type TextInput, View } from 'react-native';
import { getDb } from '../../../core/db/conexao';
import { getErrorMessage } from '../../../core/session/api';
import { Button } from '../../../ui/Button';
import { CabecalhoDaFolha } from '../../../ui/CabecalhoDaFolha';
import { Folha } from '../../../ui/Folha';
import { Formulario } from '../../../ui/Formulario';
import { Input } from '../../../ui/Input';
import { comLargura, LadoALado } from '../../../ui/LadoALado';
import { mascaraDocumento, maskCEP, maskPhone, soDigitos } from '../../../ui/mascaras';
import { corTexto, fontSize, fontWeight, palette, radius, spacing, useEscuro, useTheme } from '../../../ui/tema';
import { useFormulario } from '../../../ui/useFormulario';
import { CartoesDeTipo } from '../cadastro/CartoesDeTipo';
import { BotaoDaAgenda } from '../cadastro/campos';
import { enderecoDoMapa } from '../endereco/CartaoDoEndereco';
import { MapaEnderecoModal } from '../endereco/MapaEnderecoModal';
import type { ClienteEscolhido } from './escolhido';
import { novoCliente, queixaDoNovoCliente, salvarNovoCliente } from './novoCliente';
import { useCepDoFormulario } from './useCepDoFormulario';

type Props = { nomeInicial: string; aoSalvar: (cliente: ClienteEscolhido) => void; aoFechar: () => void };

/** Registers a client without leaving the record that needs one. */
export function NovoClienteForm({ nomeInicial, aoSalvar, aoFechar }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { dados, mudar, campo } = useFormulario(() => novoCliente(nomeInicial));
  const [noMapa, setNoMapa] = useState(false);
  const [salvando, setSalvando] = useState(false);
  const [erro, setErro] = useState('');
  const numero = useRef<TextInput>(null);
  const empresa = dados.tipo === 'pj';

  const cep = useCepDoFormulario(({ logradouro, bairro, localidade, uf }) => {
    mudar({
      ...(logradouro && { endereco: logradouro }),
      ...(bairro && { bairro }),
      ...(localidade && { cidade: localidade }),
      ...(uf && { estado: uf.toUpperCase() }),
    });
    setTimeout(() => numero.current?.focus(), 80);
  });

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

  const titulo = [estilos.titulo, { color: tema.text }];
  return (
    <Folha visible alta veuFecha={false} onClose={aoFechar}>
      <CabecalhoDaFolha titulo="Novo cliente" subtitulo="Preencha os dados e salve" aoFechar={aoFechar} />
      <Formulario
        rodape={
          <>
            {erro ? (
              <View role="alert" style={estilos.erro}>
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
          <Text style={titulo}>Dados pessoais</Text>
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
          <View style={estilos.endereco}>
            <Text style={titulo}>
              {'Endereço '}
              <Text style={{ color: tema.textSecond, fontWeight: fontWeight.regular }}>(opcional)</Text>
            </Text>
            <Button title="Buscar no mapa" variant="outline" size="sm" onPress={() => setNoMapa(true)} />
          </View>
          <View>
            <Input
              {...campo('cep', 'CEP')}
              keyboardType="number-pad"
              maxLength={9}
              onChangeText={(texto) => {
                mudar({ cep: maskCEP(texto) });
                void cep.buscar(soDigitos(maskCEP(texto)));
              }}
            />
            {cep.situacao && (
              <View aria-live="polite" style={estilos.situacao}>
                {cep.situacao.status === 'loading' && <ActivityIndicator size="small" color={tema.brand} />}
                <Text
                  style={{ fontSize: fontSize.sm, color: corDaSituacao(cep.situacao.status, escuro, tema.textSecond) }}
                >
                  {cep.situacao.mensagem}
                </Text>
              </View>
            )}
          </View>
          <Input {...campo('endereco', 'Rua / Logradouro')} autoCapitalize="words" />
          <LadoALado>
            <Input
              {...campo('numero', 'Número')}
              ref={numero}
              keyboardType="number-pad"
              containerStyle={comLargura(110)}
            />
            <Input {...campo('complemento', 'Complemento')} autoCapitalize="words" containerStyle={comLargura(110)} />
          </LadoALado>
          <Input {...campo('bairro', 'Bairro')} autoCapitalize="words" />
          <LadoALado>
            <Input {...campo('cidade', 'Cidade')} autoCapitalize="words" containerStyle={comLargura(180)} />
            <Input
              {...campo('estado', 'UF', (texto) => texto.toUpperCase())}
              autoCapitalize="characters"
              maxLength={2}
              containerStyle={comLargura(70)}
            />
          </LadoALado>
        </View>
      </Formulario>
      <MapaEnderecoModal
        visible={noMapa}
        onClose={() => setNoMapa(false)}
        onConfirm={(endereco) => mudar(enderecoDoMapa(endereco))}
      />
    </Folha>
  );
}

const corDaSituacao = (status: 'loading' | 'ok' | 'err', escuro: boolean, neutra: string) =>
  status === 'loading' ? neutra : corTexto(status === 'ok' ? '#16a34a' : '#dc2626', escuro);

const estilos = StyleSheet.create({
  campos: { gap: spacing.md, paddingVertical: spacing.sm },
  titulo: { flexShrink: 1, fontSize: fontSize.md, fontWeight: fontWeight.bold },
  endereco: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.sm },
  situacao: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: spacing.xs, marginLeft: spacing.md },
  rodape: { flexDirection: 'row', gap: spacing.sm, paddingTop: spacing.sm },
  erro: { padding: spacing.md, borderRadius: radius.md, backgroundColor: `${palette.red}1f` },
});
