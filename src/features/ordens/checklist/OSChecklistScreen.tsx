import { useState } from 'react';
import type { Tarefa } from '@/negocio/ordens/registros';
import { CORES, percentual } from '@/negocio/ordens/regras';
import { confirmar } from '@/ui/folhas/confirmar';
import { EscolhaSheet } from '@/ui/folhas/EscolhaSheet';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useTom } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { flexao } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { removerFilho } from '../linhas';
import { ComOrdem, useGravar, useOrdem, usePapeis } from '../useOrdem';
import { CHECKLIST_MODELOS, modelosPara } from './modelos';
import { LinhaDaTarefa, NovaTarefa } from './pecas';
import { alternarObrigatorio, alternarTarefa, aplicarModelo, listarTarefas } from './tarefas';

function Andamento({ tarefas }: { tarefas: Tarefa[] }) {
  const feitas = tarefas.filter(({ concluido }) => concluido).length;
  const parte = percentual(feitas, tarefas.length);
  const cor = parte === 100 ? CORES.feito : parte > 50 ? CORES.laranja : 'marca';
  return (
    <Coluna>
      <Progresso rotulo="Checklist" parte={parte} cor={cor} altura={8} />
      <Texto cor="secundario">
        {`${feitas} de ${tarefas.length} ${flexao(tarefas.length, 'item concluído', 'itens concluídos')} — ${parte}%`}
      </Texto>
    </Coluna>
  );
}

export function OSChecklistScreen({ route }: PropsTela<'OSChecklist'>) {
  const carga = useOrdem(route.params.id, async (bd, { id }) => ({ tarefas: await listarTarefas(bd, id) }));
  const { gerencia } = usePapeis();
  const gravar = useGravar(carga.recarregar);
  const [nosModelos, setNosModelos] = useState(false);
  const verde = useTom('sucesso').fundo;
  const os = gerencia ? carga.dados?.os : undefined;

  const removeItem = ({ id }: Tarefa) =>
    gravar(id, async (bd) => {
      if (await confirmar('Remover item', 'Remover este item do checklist?', { sim: 'Remover', destrutivo: true }))
        await removerFilho(bd, 'os_checklist', id);
    });

  return (
    <Tela
      titulo="Checklist"
      voltar
      acoes={os && <BotaoDaBarra rotulo="Modelos" onPress={() => setNosModelos(true)} />}
      rodape={os && <NovaTarefa onde="checklist" osId={os.id} aoAdicionar={carga.recarregar} />}
    >
      <ComOrdem carga={carga}>
        {({ tarefas }) => (
          <Pagina>
            <Andamento tarefas={tarefas} />
            {tarefas.map((tarefa) => (
              <Cartao
                key={tarefa.id}
                style={[{ paddingVertical: spacing.sm }, tarefa.concluido ? { backgroundColor: verde } : null]}
              >
                <Linha>
                  <LinhaDaTarefa
                    tarefa={tarefa}
                    onPress={() => gravar(tarefa.id, (bd) => alternarTarefa(bd, tarefa))}
                    onLongPress={() => gerencia && gravar(tarefa.id, (bd) => alternarObrigatorio(bd, tarefa))}
                  />
                  {gerencia && (
                    <BotaoDeIcone
                      icone="close"
                      cor="perigo"
                      rotulo={`Remover ${tarefa.item}`}
                      onPress={() => removeItem(tarefa)}
                    />
                  )}
                </Linha>
              </Cartao>
            ))}
            {tarefas.length === 0 && (
              <EmptyState
                iconName="format-list-checks"
                title="Nenhum item no checklist"
                description={gerencia ? undefined : 'Os requisitos serão definidos pelo responsável'}
                actionLabel={gerencia ? 'Escolher checklist para este serviço' : undefined}
                onAction={() => setNosModelos(true)}
              />
            )}
          </Pagina>
        )}
      </ComOrdem>
      {os && (
        <EscolhaSheet
          visible={nosModelos}
          titulo="Checklist do serviço"
          subtitulo="Escolha apenas os requisitos aplicáveis. Os itens existentes serão preservados."
          opcoes={modelosPara(route.params.tipo).map((key) => ({
            key,
            label: CHECKLIST_MODELOS[key].rotulo,
            icone: 'clipboard-check-outline',
          }))}
          onSelect={(chave) => {
            setNosModelos(false);
            void gravar('modelo', (bd) => aplicarModelo(bd, os.id, chave));
          }}
          onClose={() => setNosModelos(false)}
        />
      )}
    </Tela>
  );
}
