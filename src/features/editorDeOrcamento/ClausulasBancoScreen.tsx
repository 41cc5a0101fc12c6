import { Fragment, useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRecusa } from '@/core/session/recusa';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import { Input } from '@/ui/campos/Input';
import { confirmar } from '@/ui/folhas/confirmar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import {
  type ComCategoria,
  catLabel,
  excluirClausula,
  lerClausulasDaEmpresa,
  lugarDaCategoria,
  porCategoria,
  salvarClausula,
} from './clausulas/banco';
import { FolhaDaClausula } from './clausulas/FolhaDaClausula';
import { redigirClausula } from './clausulas/ia';
import { LinhaDeClausula } from './clausulas/LinhaDeClausula';
import { contarFalha } from './estado/contexto';
import { CATEGORIA_PADRAO } from './opcoes';
import { cancelar, FolhaDoEditor } from './pecas/FolhaDoEditor';

function FolhaDaIa({ aoRedigir, aoFechar }: { aoRedigir: (clausula: ComCategoria) => void; aoFechar: () => void }) {
  const [descricao, setDescricao] = useState('');
  const handleCriarComIA = useAcao(async () => aoRedigir(await redigirClausula(descricao)), {
    aoFalhar: (erro) =>
      contarFalha(erro, { fixa: lerRecusa(erro).corpo?.erro || 'Erro de conexão. Verifique a internet.' }),
  });
  return (
    <FolhaDoEditor
      tipo="baixa"
      titulo="Criar cláusula com IA"
      aoFechar={aoFechar}
      botoes={[
        cancelar(aoFechar),
        { title: 'Gerar cláusula', loading: handleCriarComIA.ocupada, onPress: handleCriarComIA.executar },
      ]}
    >
      <Input
        label="O que a cláusula deve cobrir?"
        autoFocus
        multiline
        maxLength={500}
        value={descricao}
        onChangeText={setDescricao}
      />
      <Texto tipo="legenda">A IA escreve um modelo genérico. Você revisa e edita antes de salvar.</Texto>
    </FolhaDoEditor>
  );
}

/** The company's own clauses, which the editor offers under "Minhas". */
export function ClausulasBancoScreen() {
  const carga = useCarga(lerClausulasDaEmpresa);
  const [busca, setBusca] = useState('');
  const [inteira, setInteira] = useState<number>();
  const [aberta, setAberta] = useState<(ComCategoria & { id?: number }) | 'ia' | null>(null);
  const aoFechar = () => setAberta(null);
  const abrirCriar = () => setAberta({ titulo: '', texto: '', categoria: CATEGORIA_PADRAO });
  const handleExcluir = useAcao(
    async (id: number) => {
      if (!(await confirmar('Excluir cláusula', 'Tem certeza?', { sim: 'Excluir', destrutivo: true }))) return;
      await excluirClausula(await getDb(), id);
      await carga.recarregar();
    },
    { mensagem: 'Não foi possível excluir.' },
  );
  const todas = carga.dados ?? [];
  const grupos = porCategoria(todas, busca).sort(
    (a, b) => lugarDaCategoria(a.categoria) - lugarDaCategoria(b.categoria),
  );
  return (
    <Tela
      titulo="Banco de Cláusulas"
      subtitulo={`${plural(todas.length, 'cláusula salva', 'cláusulas salvas')} da sua empresa`}
      voltar
      aba="Menu"
    >
      <CampoDeBusca placeholder="Buscar nas suas cláusulas..." value={busca} onChangeText={setBusca} />
      <Carga carga={carga}>
        {() => (
          <Pagina>
            <Linha quebra>
              <Button title="Nova cláusula" icone="plus" size="sm" style={{ flexGrow: 1 }} onPress={abrirCriar} />
              <Button
                title="Criar com IA"
                icone="creation"
                size="sm"
                variant="outline"
                style={{ flexGrow: 1 }}
                onPress={() => setAberta('ia')}
              />
            </Linha>
            {todas.length === 0 ? (
              <EmptyState
                iconName="clipboard-text-outline"
                title="Nenhuma cláusula salva"
                description="Crie cláusulas personalizadas ou peça para a IA escrever uma."
              />
            ) : (
              grupos.length === 0 && <Texto centro>Nenhuma cláusula encontrada.</Texto>
            )}
            {grupos.map(({ categoria, clausulas }) => (
              <Fragment key={categoria}>
                <Texto tipo="rotulo">
                  {categoria} ({clausulas.length})
                </Texto>
                {clausulas.map((clausula) => {
                  const { id, titulo, _dirty } = clausula;
                  return (
                    <LinhaDeClausula
                      key={id}
                      clausula={clausula}
                      inteira={inteira === id}
                      aoAlternar={() => setInteira(inteira === id ? undefined : id)}
                    >
                      <Linha gap={0} style={{ marginVertical: -8 }}>
                        <Texto tipo="legenda" cor="aviso" flex>
                          {_dirty ? 'Aguardando sincronização' : ''}
                        </Texto>
                        <BotaoDeIcone
                          icone="pencil-outline"
                          rotulo={`Editar ${titulo}`}
                          onPress={() => setAberta(clausula)}
                        />
                        <BotaoDeIcone
                          icone="trash-can-outline"
                          cor="perigo"
                          rotulo={`Excluir ${titulo}`}
                          onPress={() => handleExcluir.executar(id)}
                        />
                      </Linha>
                    </LinhaDeClausula>
                  );
                })}
              </Fragment>
            ))}
          </Pagina>
        )}
      </Carga>
      {aberta === 'ia' && <FolhaDaIa aoRedigir={setAberta} aoFechar={aoFechar} />}
      {aberta && aberta !== 'ia' && (
        <FolhaDaClausula
          nova={aberta.id === undefined}
          // A stored clause may have the key of an earlier version: its save replaces that.
          inicial={aberta.id === undefined ? aberta : { ...aberta, categoria: catLabel(aberta.categoria) }}
          aoFechar={aoFechar}
          aoSalvar={async (clausula) => {
            await salvarClausula(await getDb(), clausula, aberta);
            await carga.recarregar();
          }}
        />
      )}
    </Tela>
  );
}
