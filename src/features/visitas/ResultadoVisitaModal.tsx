import { ScrollView } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { configApagar } from '@/core/db/config';
import { reprogramarLembretesVisitas } from '@/features/notificacoes/lembretesDeVisitas';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import { lerRascunho, type Rascunho, useRascunho } from '@/negocio/ordens/rascunho';
import { type ChaveDoResultado, RESULTADOS_VISITA } from '@/negocio/visitas/visita';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { Folha } from '@/ui/folhas/Folha';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { podeDescartar } from '@/ui/tela/useSairSemSalvar';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { osJaEncerrada, registrarResultadoLocal } from './registros';

type VisitaAEncerrar = {
  id: number;
  titulo?: string | null;
  cliente_nome?: string | null;
  tecnico_nome?: string | null;
};

type Props = {
  visita: VisitaAEncerrar | null | undefined;
  visible: boolean;
  onClose: () => void;
  onSalvo: () => unknown;
};

type Digitado = {
  resultado: ChaveDoResultado;
  observacao: string;
  proximaAcao: string;
  responsavel: string;
  outro: boolean;
  retorno: string;
};

type PropsDoResultado = Omit<Props, 'visible' | 'visita'> & { visita: VisitaAEncerrar };

/** Closes a visit with how it ended. Each opening begins empty, unless the app ended while somebody was typing. */
export const ResultadoVisitaModal = ({ visita, visible, ...eventos }: Props) =>
  visible && visita ? <Resultado key={visita.id} visita={visita} {...eventos} /> : null;

function Resultado(props: PropsDoResultado) {
  const rascunho = useCarga((bd) => lerRascunho<Digitado>(bd, 'resultado', props.visita.id, 'visita')).dados;
  return rascunho ? <FolhaDoResultado {...props} rascunho={rascunho} /> : null;
}

function FolhaDoResultado({ visita, onClose, onSalvo, rascunho }: PropsDoResultado & { rascunho: Rascunho<Digitado> }) {
  const vazio = (): Digitado => ({
    resultado: 'realizado',
    observacao: '',
    proximaAcao: '',
    responsavel: visita.tecnico_nome ?? '',
    outro: false,
    retorno: '',
  });
  const temTexto = ({ observacao, proximaAcao }: Digitado) => Boolean(observacao.trim() || proximaAcao.trim());
  const { valor, mudar } = useRascunho(rascunho, vazio, temTexto);
  const { resultado, observacao, proximaAcao, responsavel, outro, retorno } = valor;
  const nomes = [...new Set(useCarga(lerTecnicos).dados?.map(({ nome }) => nome))];

  const registrar = useAcao(
    async () => {
      const semLista = await (await getDb()).transacao(async (tx) => {
        await registrarResultadoLocal(tx, visita, {
          registro_id: `visita-${visita.id}-${Date.now()}`,
          resultado,
          observacao: observacao.trim(),
          proxima_acao: proximaAcao.trim(),
          responsavel_nome: responsavel.trim(),
          retorno_data: retorno || null,
        });
        await configApagar(tx, rascunho.chave);
        return resultado !== 'realizado' && osJaEncerrada(tx, visita.id);
      });
      void reprogramarLembretesVisitas(); // a visit that is over does not ring
      try {
        await onSalvo();
      } catch {
        // The visit is closed all the same, and the screen reloads after the next synchronisation.
      }
      onClose();
      if (semLista) alertar('A OS já foi encerrada', 'O retorno só entra na fila depois que ela for reaberta.');
    },
    { titulo: 'Não foi possível encerrar' },
  );
  const cancelar = () => {
    mudar(vazio());
    onClose();
  };
  /** The back key is easily hit by mistake. */
  const fecharSePuder = async () => {
    if (registrar.ocupada) return;
    if (!temTexto(valor) || (await podeDescartar())) cancelar();
  };
  const escolherResponsavel = (nome: string) => mudar({ outro: nome === '', responsavel: nome });
  const qual = juntar([visita.titulo, visita.cliente_nome], ', ');

  return (
    <Folha visible titulo="Resultado da visita" veuFecha={false} onClose={fecharSePuder}>
      <Coluna gap={0}>
        {qual ? (
          <Texto peso="semibold" linhas={1}>
            {qual}
          </Texto>
        ) : null}
        <Texto tipo="legenda">Encerra esta visita. A OS segue o próprio fluxo de conclusão.</Texto>
      </Coluna>
      <ScrollView keyboardShouldPersistTaps="handled" style={{ marginVertical: spacing.md }}>
        <Coluna gap="md">
          <Opcoes<ChaveDoResultado>
            rotulo="Como terminou"
            opcoes={RESULTADOS_VISITA}
            valor={resultado}
            aoMudar={(qual) => mudar({ resultado: qual })}
          />
          <Input
            multiline
            placeholder="O que aconteceu neste atendimento?"
            accessibilityLabel="O que aconteceu neste atendimento?"
            value={observacao}
            onChangeText={(texto) => mudar({ observacao: texto })}
          />
          {resultado !== 'realizado' && (
            <>
              <Texto tipo="destaque" role="heading">
                Próxima providência
              </Texto>
              <Input
                placeholder="Qual ação precisa ser feita?"
                accessibilityLabel="Qual ação precisa ser feita?"
                value={proximaAcao}
                onChangeText={(texto) => mudar({ proximaAcao: texto })}
              />
              <GrupoDeChips rotulo="Quem cuida">
                {nomes.map((nome) => (
                  <Chip
                    key={nome}
                    label={nome}
                    selected={!outro && nome === responsavel}
                    onPress={() => escolherResponsavel(nome)}
                  />
                ))}
                <Chip label="Outro" selected={outro} onPress={() => escolherResponsavel('')} />
              </GrupoDeChips>
              {outro && (
                <Input
                  placeholder="Nome de quem cuida"
                  accessibilityLabel="Nome de quem cuida"
                  value={responsavel}
                  onChangeText={(texto) => mudar({ responsavel: texto })}
                />
              )}
              <MiniCalendario
                label="Data desejada do retorno (opcional)"
                value={retorno}
                onChange={(dia) => mudar({ retorno: dia })}
                onClear={() => mudar({ retorno: '' })}
              />
              <Texto tipo="legenda">
                A data desejada não reserva horário: o retorno fica na fila para programação.
              </Texto>
            </>
          )}
        </Coluna>
      </ScrollView>
      <Linha>
        <Button
          title="Cancelar"
          variant="secondary"
          disabled={registrar.ocupada}
          onPress={cancelar}
          style={{ flex: 1, paddingHorizontal: 0 }}
        />
        <Button
          title={registrar.ocupada ? 'Salvando…' : 'Registrar resultado'}
          disabled={registrar.ocupada}
          onPress={registrar.executar}
          style={{ flex: 2, paddingHorizontal: 0 }}
        />
      </Linha>
    </Folha>
  );
}
