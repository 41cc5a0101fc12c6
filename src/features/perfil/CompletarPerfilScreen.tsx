import { useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { api } from '../../core/session/api';
import { Button } from '../../ui/Button';
import { Formulario, useRolagem } from '../../ui/Formulario';
import { Input } from '../../ui/Input';
import { mascaraDocumento, soDigitos, type TipoPessoa } from '../../ui/mascaras';
import type { PropsTela } from '../../ui/rotas';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '../../ui/tema';
import { lerRecusa } from '../acesso/publico';
import {
  buscarCnpj,
  corpoCompletar,
  type ErrosDoPerfil,
  errosDoServidor,
  type FormularioDoPerfil,
  MSG_ACHOU,
  MSG_BUSCANDO,
  MSG_INDISPONIVEL,
  MSG_NAO_ACHOU,
  rotulos,
  validarPerfil,
} from './completar';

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
  const [form, setForm] = useState(VAZIO);
  const [erros, setErros] = useState<ErrosDoPerfil>({});
  const [busca, setBusca] = useState('');
  const [salvando, setSalvando] = useState(false);
  const [salvo, setSalvo] = useState(false);
  /** The CNPJ in the field, and the last one looked up: each is looked up once. */
  const cnpjAtual = useRef('');
  const cnpjBuscado = useRef('');
  const rotulo = rotulos(form.tipo);
  const { rolagem, irAoTopo } = useRolagem();

  const mudar = (mudancas: Partial<FormularioDoPerfil>) => setForm((antes) => ({ ...antes, ...mudancas }));
  /** What ties a text field to its place in the form; typing takes the field's complaint away. */
  const campo = (nome: 'nome' | 'fantasia' | 'cidade' | 'rua' | 'numero') => ({
    value: form[nome],
    onChangeText: (texto: string) => {
      mudar({ [nome]: texto });
      setErros({ ...erros, [nome]: undefined });
    },
  });
  /** "Agora não" and the return after saving may come together: only one of them leaves. */
  const sair = () => {
    if (navigation.isFocused()) navigation.goBack();
  };

  useEffect(() => {
    api.get<{ nome?: string }>('/conta/perfil-estado', { timeout: 10_000 }).then(
      ({ data }) => setForm((antes) => ({ ...antes, nome: antes.nome || data.nome || '' })),
      () => undefined,
    );
    return () => {
      cnpjAtual.current = '';
    };
  }, []);

  const aoDigitarDoc = async (texto: string) => {
    const documento = mascaraDocumento(texto, form.tipo);
    mudar({ documento });
    setErros({ ...erros, documento: undefined });
    const cnpj = form.tipo === 'pj' ? soDigitos(documento) : '';
    cnpjAtual.current = cnpj;
    if (cnpj.length !== 14 || cnpj === cnpjBuscado.current) return;
    cnpjBuscado.current = cnpj;
    setBusca(MSG_BUSCANDO);
    const { achou, indisponivel, dados } = await buscarCnpj(cnpj);
    if (cnpjAtual.current === cnpj) {
      if (dados) {
        mudar(dados);
        setErros({});
      }
      setBusca(achou ? MSG_ACHOU : indisponivel ? MSG_INDISPONIVEL : MSG_NAO_ACHOU);
    } else if (cnpjBuscado.current === cnpj) {
      // The number changed meanwhile: typed again, it is looked up again.
      cnpjBuscado.current = '';
      setBusca('');
    }
  };

  const trocarTipo = (tipo: TipoPessoa) => {
    mudar({ tipo, documento: mascaraDocumento(form.documento, tipo) });
    setErros({});
    setBusca('');
    cnpjAtual.current = '';
    cnpjBuscado.current = '';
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
          <View role="radiogroup" aria-label="Tipo de cadastro" style={estilos.linha}>
            {TIPOS.map(([tipo, titulo]) => {
              const escolhido = tipo === form.tipo;
              return (
                <Pressable
                  key={tipo}
                  role="radio"
                  aria-checked={escolhido}
                  onPress={() => trocarTipo(tipo)}
                  style={[
                    estilos.tipo,
                    { borderColor: escolhido ? tema.brand : tema.border },
                    { backgroundColor: escolhido ? tema.brand : tema.bgCard },
                  ]}
                >
                  <Text style={[estilos.tituloDoTipo, { color: escolhido ? tema.brandText : tema.text }]}>
                    {titulo}
                  </Text>
                </Pressable>
              );
            })}
          </View>
          <Input
            label={rotulo.documento}
            value={form.documento}
            onChangeText={aoDigitarDoc}
            error={erros.documento}
            helper={busca}
            keyboardType="number-pad"
            maxLength={18}
            autoFocus
          />
          <Input label={rotulo.nome} {...campo('nome')} error={erros.nome} autoCapitalize="words" maxLength={200} />
          {form.tipo === 'pj' && (
            <Input label="Nome fantasia (opcional)" {...campo('fantasia')} autoCapitalize="words" maxLength={200} />
          )}
          <View style={estilos.linha}>
            <Input
              label="Cidade"
              {...campo('cidade')}
              error={erros.cidade}
              autoCapitalize="words"
              maxLength={120}
              containerStyle={estilos.maior}
            />
            <Input
              label="UF"
              value={form.uf}
              onChangeText={(texto) =>
                mudar({
                  uf: texto
                    .replace(/[^A-Za-z]/g, '')
                    .toUpperCase()
                    .slice(0, 2),
                })
              }
              autoCapitalize="characters"
              containerStyle={estilos.menor}
            />
          </View>
          <View style={estilos.linha}>
            <Input
              label="Rua (opcional)"
              {...campo('rua')}
              autoCapitalize="words"
              maxLength={200}
              containerStyle={estilos.maior}
            />
            <Input label="Nº" {...campo('numero')} maxLength={20} containerStyle={estilos.menor} />
          </View>
          {erros.geral ? (
            <Text role="alert" style={[estilos.texto, { color: palette.red }]}>
              {erros.geral}
            </Text>
          ) : null}
          {salvo && (
            <Text role="status" style={[estilos.texto, { color: palette.green }]}>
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
