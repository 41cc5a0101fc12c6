import type { LayoutChangeEvent } from 'react-native';
import { LinhaDaTarefa, NovaTarefa, RISCADO } from '@/features/ordens/checklist/pecas';
import { alternarTarefa } from '@/features/ordens/checklist/tarefas';
import { resolverPendencia } from '@/features/ordens/fechamento/fechamento';
import { useGravar, usePapeis } from '@/features/ordens/useOrdem';
import type { Tarefa } from '@/negocio/ordens/registros';
import { CORES, estadoExecucao, MOTIVOS_DE_PENDENCIA, percentual, rotuloDe } from '@/negocio/ordens/regras';
import { pendenciaResolvida } from '@/registros/status/pendencias';
import { useAbrir } from '@/ui/navegacao/abrir';
import { spacing } from '@/ui/tema/tema';
import { flexao, fmt, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Dobra } from '@/ui/widgets/Dobra';
import { Ico } from '@/ui/widgets/Ico';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { Ficha } from '../ficha';
import { ItensDaOs } from './ItensDaOs';
import { VisitasDaOs } from './VisitasDaOs';

const ATALHOS = [
  ['Foto', 'camera-outline', 'OSPhotos'],
  ['Material usado', 'package-variant', 'OSItens'],
  ['Nota', 'note-edit-outline', 'OSNotes'],
] as const;
const TAREFAS_A_MOSTRA = 5;

type Props = { ficha: Ficha; recarregar: () => Promise<void> };

function Pendencias({ ficha: { pendencias }, recarregar }: Props) {
  const gravar = useGravar(recarregar);
  return (
    <Dobra
      titulo={`Pendências (${pendencias.filter(({ status }) => !pendenciaResolvida(status)).length})`}
      icone="alert-outline"
      cor="aviso"
      abertaNoInicio
    >
      {pendencias.map((pendencia) => {
        const { id, descricao, motivo, retorno_data } = pendencia;
        const resolvida = pendenciaResolvida(pendencia.status);
        return (
          <Linha key={id}>
            <Coluna flex gap={0}>
              <Texto peso="medium" cor={resolvida ? 'secundario' : 'texto'} style={resolvida && RISCADO}>
                {descricao}
              </Texto>
              <Texto tipo="legenda">
                {juntar([
                  rotuloDe(MOTIVOS_DE_PENDENCIA, motivo) || 'Sem motivo',
                  retorno_data && `retorno ${fmt.date(retorno_data)}`,
                ])}
              </Texto>
            </Coluna>
            {!resolvida && (
              <Button
                title="Resolver"
                variant="secondary"
                onPress={() => gravar(id, (bd) => resolverPendencia(bd, pendencia))}
              />
            )}
          </Linha>
        );
      })}
    </Dobra>
  );
}

function Checklist({ ficha: { os, tarefas }, recarregar }: Props) {
  const abrir = useAbrir();
  const { gerencia } = usePapeis();
  const gravar = useGravar(recarregar);
  const toggleCheck = (tarefa: Tarefa) => gravar(tarefa.id, (bd) => alternarTarefa(bd, tarefa));
  const total = tarefas.length;
  const feitas = tarefas.filter(({ concluido }) => concluido).length;
  return (
    <Dobra titulo="Checklist" icone="format-list-checks" abertaNoInicio>
      {total > 0 && (
        <Coluna gap="xs">
          <Progresso rotulo="Checklist" parte={percentual(feitas, total)} cor={CORES.feito} />
          <Texto tipo="legenda">{`${feitas} de ${total} ${flexao(total, 'tarefa feita', 'tarefas feitas')}`}</Texto>
          {tarefas.slice(0, TAREFAS_A_MOSTRA).map((tarefa) => (
            <LinhaDaTarefa key={tarefa.id} tarefa={tarefa} onPress={() => toggleCheck(tarefa)} />
          ))}
        </Coluna>
      )}
      <Link
        texto={total > TAREFAS_A_MOSTRA ? `Ver as ${total} tarefas` : total > 0 ? 'Ver tudo' : 'Adicionar checklist'}
        onPress={() => abrir('OSChecklist', { id: os.id, tipo: os.tipo ?? undefined })}
      />
      {gerencia && <NovaTarefa onde="atendimento" osId={os.id} aoAdicionar={recarregar} />}
    </Dobra>
  );
}

/** `alturas` learns where the boxes stand to which a route may lead. */
export function AbaExecucao({
  alturas,
  ...props
}: Props & { alturas: Partial<Record<'checklist' | 'material', number>> }) {
  const { ficha } = props;
  const abrir = useAbrir();
  const { gerencia } = usePapeis();
  const medir = (caixa: keyof typeof alturas) => (evento: LayoutChangeEvent) => {
    alturas[caixa] = evento.nativeEvent.layout.y;
  };
  return (
    <>
      <Linha style={{ alignItems: 'stretch' }}>
        {ATALHOS.map(([rotulo, icone, rota]) => (
          <Cartao
            key={rota}
            onPress={() => abrir(rota, { id: ficha.os.id })}
            style={{ flex: 1, alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.xs }}
          >
            <Ico name={icone} size={28} color="acento" />
            <Texto peso="bold" centro>
              {rotulo}
            </Texto>
          </Cartao>
        ))}
      </Linha>
      {ficha.pendencias.length > 0 && <Pendencias {...props} />}
      {estadoExecucao(ficha.os, ficha.trechos) === 'nao_iniciado' && (
        <Aviso texto="Inicie o deslocamento ou o serviço para registrar fotos, checklist e materiais." />
      )}
      {(ficha.tarefas.length > 0 || gerencia) && (
        <Coluna onLayout={medir('checklist')}>
          <Checklist {...props} />
        </Coluna>
      )}
      <VisitasDaOs {...props} />
      <Coluna gap="md" onLayout={medir('material')}>
        <ItensDaOs {...ficha} />
      </Coluna>
    </>
  );
}
