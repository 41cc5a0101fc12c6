import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { Formulario, useRolagem } from '@/ui/campos/Formulario';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { mascaraDocumento, soDigitos, type TipoPessoa } from '@/ui/textos/mascaras';
import { Button } from '@/ui/widgets/Button';
import {
  corpoCompletar,
  type ErrosDoPerfil,
  errosDoServidor,
  type FormularioDoPerfil,
  rotulos,
  validarPerfil,
} from './completar';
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
  ['pj', 'Empresa (CNPJ)'],
  ['pf', 'Sem CNPJ (CPF)'],
] as const;

export function CompletarPerfilScreen({ navigation }: PropsTela<'CompletarPerfil'>) {
  const tema = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const { dados: form, mudar, campo: ligar } = useFormulario(VAZIO);
  const [erros, setErros] = useState<ErrosDoPerfil>({});
  const [salvando, setSalvando] = useState(false);
  const [salvo, setSalvo] = useState(false);
  const rotulo = rotulos(form.tipo);
  const { rolagem, irAoTopo } = useRolagem();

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
    api.get<{ nome?: string }>('/conta/perfil-estado', { timeout: 10_000 }).then(
      ({ data }) => mudar(({ nome }) => ({ nome: nome || data.nome || '' })),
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
    if (queixas.documento || queixas.nome) irAoTopo();
  };
  const salvar = async () => {
    const queixas = validarPerfil(form);
    queixar(queixas);
    if (Object.keys(queixas).length > 0) return;
    setSalvando(true);
    try {
      const { data } = await api.post('/conta/completar-perfil', corpoCompletar(form));
      if (data.ok !== true) return;
      setSalvo(true);
      setTimeout(sair, 900);
    } catch (falha) {
      queixar(errosDoServidor(lerRecusa(falha).corpo));
    } finally {
      setSalvando(false);
    }
  };

  return (
    <View style={{ flex: 1, backgroundColor: tema.bg, paddingTop: top }}>
      <Formulario ref={rolagem} contentContainerStyle={{ padding: spacing.lg, paddingBottom: bottom + spacing.lg }}>
        <View style={{ gap: spacing.md }}>
          <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
            Completar perfil
          </Text>
          <Text style={[estilos.texto, { color: tema.textSecond }]}>
            Confira os dados da sua empresa. Se digitar o CNPJ, buscamos o resto sozinhos.
          </Text>
          <TipoDeCadastro escolhido={form.tipo} aoEscolher={trocarTipo} />
          <Input
            label={rotulo.documento}
            value={form.documento}
            onChangeText={aoDigitarDoc}
            error={erros.documento}
            helper={busca.situacao}
            keyboardType="number-pad"
            maxLength={18}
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
            <Text role="alert" accessibilityLiveRegion="polite" style={[estilos.texto, { color: palette.red }]}>
              {erros.geral}
            </Text>
          ) : null}
          {salvo && (
            <Text role="status" accessibilityLiveRegion="polite" style={[estilos.texto, { color: palette.green }]}>
              Perfil completo!
            </Text>
          )}
          <Button title="Salvar" size="lg" fullWidth onPress={salvar} loading={salvando} />
          <Button title="Agora não" variant="ghost" fullWidth onPress={sair} />
        </View>
      </Formulario>
    </View>
  );
}

const emUf = (texto: string) =>
  texto
    .replace(/[^A-Za-z]/g, '')
    .toUpperCase()
    .slice(0, 2);

type PropsDoTipo = { escolhido: TipoPessoa; aoEscolher: (tipo: TipoPessoa) => void };

function TipoDeCadastro({ escolhido, aoEscolher }: PropsDoTipo) {
  const tema = useTheme();
  return (
    <View role="radiogroup" aria-label="Tipo de cadastro" style={estilos.linha}>
      {TIPOS.map(([tipo, titulo]) => {
        const marcado = tipo === escolhido;
        return (
          <Pressable
            key={tipo}
            role="radio"
            aria-checked={marcado}
            onPress={() => aoEscolher(tipo)}
            style={[
              estilos.tipo,
              { borderColor: marcado ? tema.brand : tema.border },
              { backgroundColor: marcado ? tema.brand : tema.bgCard },
            ]}
          >
            <Text style={[estilos.tituloDoTipo, { color: marcado ? tema.brandText : tema.text }]}>{titulo}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const estilos = StyleSheet.create({
  titulo: { fontSize: fontSize['3xl'], fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.base, lineHeight: 20 },
  linha: { flexDirection: 'row', gap: spacing.sm },
  maior: { flex: 3 },
  menor: { flex: 1 },
  tipo: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: radius.md,
  },
  tituloDoTipo: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
});
