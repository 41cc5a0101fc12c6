import { useEffect, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { alertar } from '@/platform/alertas';
import { lerContatos } from '@/platform/contatos';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { Janela } from '@/ui/folhas/Janela';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { Tela } from '@/ui/tela/Tela';
import { spacing, useTheme } from '@/ui/tema/tema';
import { contem } from '@/ui/textos/semAcento';
import { Avatar } from '@/ui/widgets/Avatar';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { iniciais } from '../regras';
import { type ContatoDaAgenda, comNome, mapearContato } from './importar';
import { pedirPermissao } from './pedirPermissao';

const POR_PAGINA = 50;

/** The phone's contacts, page by page until all are there or the list closes. */
function useContatos(aoFalhar: () => void) {
  const [contatos, setContatos] = useState<ContatoDaAgenda[]>();
  const [temMais, setTemMais] = useState(true);
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads the contacts once, when the list opens.
  useEffect(() => {
    let aberto = true;
    const ler = async () => {
      if (!(await pedirPermissao())) return aberto && aoFalhar();
      for (let inicio = 0, mais = true; mais && aberto; inicio += POR_PAGINA) {
        const pagina = await lerContatos(inicio, POR_PAGINA);
        if (!aberto) return;
        mais = pagina.temMais;
        setContatos((antes = []) => [...antes, ...pagina.contatos.filter(comNome).map(mapearContato)]);
      }
      setTemMais(false);
    };
    ler().catch(() => {
      if (!aberto) return;
      alertar('Erro', 'Não foi possível acessar a agenda.');
      aoFalhar();
    });
    return () => {
      aberto = false;
    };
  }, []);
  return { contatos, temMais };
}

const passa = ({ nome, celular, telefone }: ContatoDaAgenda, busca: string) =>
  [nome, celular, telefone].some((texto) => contem(texto, busca));

type Props = { aoEscolher: (contato: ContatoDaAgenda) => void; aoFechar: () => void };

/** Asks for one contact of the phone. */
export function AgendaDoCelular({ aoEscolher, aoFechar }: Props) {
  const tema = useTheme();
  const { contatos, temMais } = useContatos(aoFechar);
  const [busca, setBusca] = useState('');
  const procurado = busca.trim();
  const achados = contatos?.filter((contato) => passa(contato, procurado));
  return (
    <Janela visible animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={aoFechar}>
      <Tela
        titulo="Agenda do celular"
        voltar={aoFechar}
        acoes={
          <Texto peso="bold" cor="secundario" style={estilos.total}>
            {achados?.length}
          </Texto>
        }
      >
        <CampoDeBusca value={busca} onChangeText={setBusca} placeholder="Buscar por nome ou telefone..." />
        {achados ? (
          <FlatList
            data={achados}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="handled"
            renderItem={({ item }) => <LinhaDoContato contato={item} onPress={() => aoEscolher(item)} />}
            ListEmptyComponent={
              temMais ? null : (
                <EmptyState
                  iconName="account-search-outline"
                  title={busca ? 'Nenhum contato encontrado' : 'Nenhum contato na agenda'}
                />
              )
            }
            ListFooterComponent={
              temMais ? (
                <View style={estilos.mais}>
                  <ActivityIndicator color={tema.brand} />
                  <Texto cor="secundario">Carregando mais...</Texto>
                </View>
              ) : null
            }
          />
        ) : (
          <Loading fullscreen label="Carregando contatos..." />
        )}
      </Tela>
    </Janela>
  );
}

function LinhaDoContato({ contato, onPress }: { contato: ContatoDaAgenda; onPress: () => void }) {
  const tema = useTheme();
  const { nome, celular, telefone, email } = contato;
  const linhas = [celular, telefone, email].filter(Boolean);
  return (
    <Toque
      rotulo={[nome, ...linhas].join(', ')}
      onPress={onPress}
      style={[estilos.contato, { borderBottomColor: tema.border, backgroundColor: tema.bgCard }]}
    >
      <Avatar tom="marca" size={44} letras={iniciais(nome)} />
      <View style={{ flex: 1, gap: 2 }}>
        <Texto tipo="destaque">{nome}</Texto>
        {linhas.map((linha) => (
          <Texto tipo="legenda" key={linha} linhas={1}>
            {linha}
          </Texto>
        ))}
      </View>
    </Toque>
  );
}

const estilos = StyleSheet.create({
  total: { marginRight: 9 },
  contato: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  mais: { flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: spacing.sm, padding: spacing.lg },
});
