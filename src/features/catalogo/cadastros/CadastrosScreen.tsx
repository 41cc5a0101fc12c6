/*
 * Lists the categories, brands and suppliers that products use, and lets the user rename, join or
 * delete them on the service. One reading brings all three lists, and the chosen tab picks which
 * one is shown and which type the actions send. Renaming goes through a dialog and deleting
 * through a confirmation. After either succeeds, the lists are read again and then the altered
 * items are pulled to the device.
 */
import { useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { Dialogo } from '@/ui/folhas/Dialogo';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import type { Leitura } from '@/ui/tela/useLeitura';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { slugNome } from '../regras';
import {
  alvoDaJuncao,
  type Cadastro,
  type Cadastros,
  chavesRepetidas,
  excluirCadastro,
  lerCadastros,
  renomearCadastro,
  type TipoDeCadastro,
  trazerItensAlterados,
} from './cadastros';

/**
 * The keys do three jobs: they index the lists that were read, go to the service as the type, and
 * appear as words in the deletion texts.
 */
const ABAS = [
  { key: 'categoria', label: 'Categorias' },
  { key: 'marca', label: 'Marcas' },
  { key: 'fornecedor', label: 'Fornecedores' },
] as const;

type Props = {
  tipo: TipoDeCadastro;
  lista: readonly Cadastro[];
  cadastro: Cadastro;
  aoFechar(): void;
  aoMudar(): unknown;
};

/**
 * The dialog tells a plain rename from a join while the user types, and asks for confirmation just
 * for the join.
 */
function Renomear({ tipo, lista, cadastro, aoFechar, aoMudar }: Props) {
  const { nome, usos } = cadastro;
  const [texto, setTexto] = useState(nome);
  // Worked out again on each keystroke by comparing slugs, so a name differing by accent or
  // capitals alone still finds its match. The entry itself is left out, which lets its own
  // spelling be corrected without a join.
  const alvo = alvoDaJuncao(lista, cadastro, texto);
  const renomear = useAcao(
    async () => {
      const novo = texto.trim();
      // A blank or unchanged name closes the dialog without calling the service.
      if (!novo || novo === nome) return aoFechar();
      const pergunta = `Já existe "${alvo?.nome}".\n\nOs ${usos} produto(s) de "${nome}" passam para ele, e "${nome}" deixa de existir.`;
      // Declining leaves the dialog open with the typed name intact. Without a match the question
      // is not asked, so the text built above goes unused.
      if (alvo && !(await confirmar('Juntar cadastros', pergunta, { sim: 'Juntar' }))) return;
      await renomearCadastro(tipo, nome, novo);
      // Runs after the service has accepted the name; a failed request skips this, and the dialog
      // stays open for another try.
      aoFechar();
      await aoMudar();
    },
    { mensagem: 'Não foi possível renomear. Tente de novo.' },
  );
  return (
    <Dialogo
      titulo="Renomear"
      aoFechar={aoFechar}
      botao={{ title: alvo ? 'Juntar' : 'Salvar', loading: renomear.ocupada, onPress: renomear.executar }}
    >
      <Texto cor="secundario">{`O novo nome vale para os ${usos} produto(s) que usam este.`}</Texto>
      <Input label="Novo nome" value={texto} onChangeText={setTexto} autoFocus />
      {alvo && <Aviso tom="aviso" texto={`Já existe "${alvo.nome}". Salvar junta os dois num só.`} />}
    </Dialogo>
  );
}

/**
 * Reads the lists from the service. The explicit type on the constant is needed because the reader
 * refers to the constant's own data, which would make its inferred type circular.
 */
function useCadastros() {
  const navegacao = useNavegacao();
  const consulta: Leitura<Cadastros> = useConsulta(async () => {
    try {
      // An answer without lists keeps those already shown; on a first reading it gives an empty
      // object, and each tab then shows its empty state.
      return (await lerCadastros()) ?? consulta.dados ?? {};
    } catch (erro) {
      // The alert is held back when another screen has the focus, so it does not interrupt
      // unrelated work.
      if (navegacao.isFocused())
        alertar('Sem conexão', 'Esta tela precisa de internet: renomear e excluir alteram os produtos no servidor.');
      // Thrown again so that the reading counts as failed rather than as finished without data.
      throw erro;
    }
  });
  return consulta;
}

export function CadastrosScreen() {
  const consulta = useCadastros();
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  const [aba, setAba] = useState<(typeof ABAS)[number]>(ABAS[0]);
  const [escolhido, setEscolhido] = useState<Cadastro | null>(null);
  const tipo = aba.key;
  const lista = consulta.dados?.[tipo] ?? [];
  // Holds shared slugs, not entries: three spellings of one name add 1 to the figure in the
  // notice, while all three rows get the border.
  const repetidas = chavesRepetidas(lista);
  // Computed here because useTom is a hook and cannot be called from the row renderer.
  const repetido = { borderWidth: 1.5, borderColor: useTom('aviso').borda };

  // The lists come first, so the screen is current before the wider pull. A failed pull is
  // swallowed by trazerItensAlterados and does not make a finished rename or deletion look failed.
  const aoMudar = async () => {
    await consulta.recarregar();
    await trazerItensAlterados();
  };
  const excluir = useAcao(
    async ({ nome, usos }: Cadastro) => {
      // The question tells how many products lose the value, 4 for instance, or that none uses it.
      const pergunta =
        usos > 0
          ? `"${nome}" está em ${usos} produto(s).\n\nEles continuam existindo, mas ficam sem ${tipo}.`
          : `"${nome}" não está em nenhum produto.`;
      if (!(await confirmar(`Excluir ${tipo}`, pergunta, { sim: 'Excluir', destrutivo: true }))) return;
      await excluirCadastro(tipo, nome);
      await aoMudar();
    },
    { mensagem: 'Não foi possível excluir. Tente de novo.', porLinha: ({ nome }) => nome },
  );

  // The tab figures stay undefined until the lists arrive, so no 0 is shown by mistake. The search
  // in ABAS turns the plain key back into the whole tab, whose label the empty state needs.
  return (
    <Tela titulo="Cadastros do catálogo" subtitulo="Renomeie, junte duplicatas ou remova" voltar>
      <Abas
        opcoes={ABAS.map((uma) => ({ ...uma, contagem: consulta.dados?.[uma.key]?.length }))}
        valor={tipo}
        aoMudar={(nova) => setAba(ABAS.find(({ key }) => key === nova) ?? aba)}
      />
      <Carga carga={consulta}>
        {() => (
          <FlatList
            data={lista}
            keyExtractor={({ nome }) => nome}
            refreshControl={refreshControl}
            contentContainerStyle={[estiloDeLista, { gap: spacing.sm }]}
            ListHeaderComponent={
              repetidas.size > 0 ? (
                <Aviso
                  tom="aviso"
                  texto={`${repetidas.size} nome(s) repetido(s) só por acento ou maiúscula. Renomeie um deles com o nome exato do outro para juntar.`}
                />
              ) : null
            }
            renderItem={({ item }) => (
              <Cartao style={[estilos.linha, repetidas.has(slugNome(item.nome)) && repetido]}>
                <Coluna flex gap={0}>
                  <Texto tipo="destaque" linhas={1}>
                    {item.nome}
                  </Texto>
                  <Texto tipo="legenda">
                    {item.usos > 0 ? plural(item.usos, 'produto') : 'Não usado em nenhum produto'}
                  </Texto>
                </Coluna>
                <BotaoDeIcone
                  icone="pencil-outline"
                  rotulo={`Renomear ${item.nome}`}
                  onPress={() => setEscolhido(item)}
                />
                <BotaoDeIcone
                  icone="trash-can-outline"
                  rotulo={`Excluir ${item.nome}`}
                  cor="perigo"
                  onPress={() => excluir.executar(item)}
                />
              </Cartao>
            )}
            ListEmptyComponent={
              <EmptyState
                iconName="tag-off-outline"
                title="Nada cadastrado ainda"
                description={`As ${aba.label.toLowerCase()} aparecem aqui conforme você cadastra produtos.`}
              />
            }
          />
        )}
      </Carga>
      {escolhido && (
        <Renomear
          tipo={tipo}
          lista={lista}
          cadastro={escolhido}
          aoFechar={() => setEscolhido(null)}
          aoMudar={aoMudar}
        />
      )}
    </Tela>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: 0, paddingVertical: spacing.sm, paddingRight: spacing.xs },
});
