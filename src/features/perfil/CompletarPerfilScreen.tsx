import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { Input } from '@/ui/campos/Input';
import { irAoPrimeiroErro } from '@/ui/campos/percurso';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { mascaraDocumento, soDigitos, type TipoPessoa } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import { Segmentos } from '@/ui/widgets/Segmentos';
import { Texto } from '@/ui/widgets/Texto';
import {
  corpoCompletar,
  type ErrosDoPerfil,
  errosDoServidor,
  type FormularioDoPerfil,
  rotulos,
  validarPerfil,
} from './completar';
import { completarPerfil, lerNomeDaConta } from './conta';
import { useBuscaDeCnpj } from './useBuscaDeCnpj';

const VAZIO: FormularioDoPerfil = {
  tipo: 'pj',
  documento: '',
  nome: '',
  fantasia: '',
  cidade: '',
  uf: '',
  rua: '',
  numero: '',
};
const TIPOS = [
  { key: 'pj', label: 'Empresa (CNPJ)' },
  { key: 'pf', label: 'Sem CNPJ (CPF)' },
] as const;

export function CompletarPerfilScreen({ navigation }: PropsTela<'CompletarPerfil'>) {
  const { dados: form, mudar, campo: ligar } = useFormulario(VAZIO);
  const [erros, setErros] = useState<ErrosDoPerfil>({});
  const [salvo, setSalvo] = useState(false);
  const rotulo = rotulos(form.tipo);

  const busca = useBuscaDeCnpj((dados) => {
    mudar(dados);
    setErros({});
  });
  /** Typing takes the field's complaint away. */
  const campo = (nome: 'nome' | 'fantasia' | 'cidade' | 'rua' | 'numero', label: string) => {
    const { onChangeText, ...resto } = ligar(nome, label);
    return {
      ...resto,
      onChangeText: (texto: string) => {
        onChangeText(texto);
        setErros({ ...erros, [nome]: undefined });
      },
    };
  };
  /** "Agora não" and the return after saving may come together: only one of them leaves. */
  const sair = () => {
    if (navigation.isFocused()) navigation.goBack();
  };

  useEffect(() => {
    lerNomeDaConta().then(
      (daConta) => mudar(({ nome }) => ({ nome: nome || daConta || '' })),
      // The name is only a suggestion: without it the user types one.
      () => undefined,
    );
  }, [mudar]);

  const aoDigitarDoc = (texto: string) => {
    const documento = mascaraDocumento(texto, form.tipo);
    mudar({ documento });
    setErros({ ...erros, documento: undefined });
    void busca.buscar(form.tipo === 'pj' ? soDigitos(documento) : '');
  };

  const trocarTipo = (tipo: TipoPessoa) => {
    mudar({ tipo, documento: mascaraDocumento(form.documento, tipo) });
    setErros({});
    busca.esquecer();
  };

  const queixar = (queixas: ErrosDoPerfil) => {
    setErros(queixas);
    irAoPrimeiroErro();
  };
  const { executar: salvar, ocupada: salvando } = useAcao(
    async () => {
      const queixas = validarPerfil(form);
      queixar(queixas);
      if (Object.keys(queixas).length > 0) return;
      if (!(await completarPerfil(corpoCompletar(form)))) return;
      setSalvo(true);
      setTimeout(sair, 900);
    },
    {
      aoFalhar(falha) {
        queixar(errosDoServidor(lerRecusa(falha).corpo));
      },
    },
  );

  return (
    <Tela titulo="Completar perfil">
      <Pagina>
        <Texto cor="secundario">Confira os dados da sua empresa. Se digitar o CNPJ, buscamos o resto sozinhos.</Texto>
        <Segmentos rotulo="Tipo de cadastro" opcoes={TIPOS} valor={form.tipo} aoMudar={trocarTipo} />
        <Input
          label={rotulo.documento}
          value={form.documento}
          onChangeText={aoDigitarDoc}
          error={erros.documento}
          helper={busca.situacao}
          keyboardType="number-pad"
          autoFocus
        />
        <Input {...campo('nome', rotulo.nome)} error={erros.nome} autoCapitalize="words" maxLength={200} />
        {form.tipo === 'pj' && (
          <Input {...campo('fantasia', 'Nome fantasia (opcional)')} autoCapitalize="words" maxLength={200} />
        )}
        <View style={estilos.linha}>
          <Input
            {...campo('cidade', 'Cidade')}
            error={erros.cidade}
            autoCapitalize="words"
            maxLength={120}
            containerStyle={estilos.maior}
          />
          <Input {...ligar('uf', 'UF', emUf)} autoCapitalize="characters" containerStyle={estilos.menor} />
        </View>
        <View style={estilos.linha}>
          <Input
            {...campo('rua', 'Rua (opcional)')}
            autoCapitalize="words"
            maxLength={200}
            containerStyle={estilos.maior}
          />
          <Input {...campo('numero', 'Nº')} maxLength={20} containerStyle={estilos.menor} />
        </View>
        {erros.geral ? (
          <Texto cor="perigo" role="alert">
            {erros.geral}
          </Texto>
        ) : null}
        {salvo && (
          <Texto cor="sucesso" role="status">
            Perfil completo!
          </Texto>
        )}
        <Button title="Salvar" size="lg" fullWidth onPress={salvar} loading={salvando} />
        <Button title="Agora não" variant="ghost" fullWidth onPress={sair} />
      </Pagina>
    </Tela>
  );
}

const emUf = (texto: string) =>
  texto
    .replace(/[^A-Za-z]/g, '')
    .toUpperCase()
    .slice(0, 2);

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', gap: spacing.sm },
  maior: { flex: 3 },
  menor: { flex: 1 },
});
