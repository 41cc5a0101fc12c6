import { getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { daTabela } from '../formatos';
import { Lista } from '../Lista';
import { Falha, ITALICO } from '../pecas';
import { buscarCandidatos, type Decisao, decidirCandidato } from './ia';

const ORIGENS = { repeticao: 'Pergunta repetida', ticket_respondido: 'Você respondeu no ticket' };
const APROVADO =
  'Marcado como aprovado. Para essa resposta passar a ser usada de verdade, adicione um gatilho de texto correspondente em IvrenaRespostaPronta (isso é proposital — evita colisão com respostas já existentes).';

export function IaRespostasProntasScreen() {
  const candidatos = useConsulta(buscarCandidatos);
  const decidir = useAcao(
    async (id: number, decisao: Decisao) => {
      await decidirCandidato(id, decisao);
      candidatos.mudar((todos) => todos.filter((outro) => outro.id !== id));
      if (decisao === 'aprovado') alertar('Aprovado', APROVADO);
    },
    { porLinha: (id, _) => id },
  );
  const aviso = candidatos.dados?.length ? (
    <Texto tipo="legenda" centro style={ITALICO}>
      Nada aqui vira resposta ativa automaticamente — aprovar só marca como validado por você.
    </Texto>
  ) : null;
  return (
    <Tela titulo="Sugestões de Resposta Pronta" voltar>
      {candidatos.erro ? (
        <Falha texto={getErrorMessage(candidatos.erro)} aoTentar={candidatos.recarregar} />
      ) : (
        <Lista
          consulta={candidatos}
          itens={candidatos.dados}
          chave={({ id }) => id}
          cabecalho={aviso}
          vazio={{ icon: 'check-circle-outline', title: 'Nenhuma sugestão pendente de revisão.' }}
          semPuxar
        >
          {({ id, origem, ocorrencias, pergunta_exemplo, resposta_sugerida }) => (
            <Cartao>
              <Linha entre>
                <Texto tipo="rotulo" cor="marca">
                  {daTabela(ORIGENS, origem)}
                </Texto>
                {ocorrencias > 1 && <Texto tipo="legenda">{ocorrencias}x</Texto>}
              </Linha>
              <Texto style={ITALICO}>{`"${pergunta_exemplo}"`}</Texto>
              <Nota>
                <Texto>{resposta_sugerida}</Texto>
              </Nota>
              <Linha>
                <Button
                  title="Descartar"
                  variant="secondary"
                  disabled={decidir.ocupadaEm(id)}
                  onPress={() => decidir.executar(id, 'descartado')}
                  style={{ flex: 1 }}
                />
                <Button
                  title="Aprovar"
                  loading={decidir.ocupadaEm(id)}
                  onPress={() => decidir.executar(id, 'aprovado')}
                  style={{ flex: 1 }}
                />
              </Linha>
            </Cartao>
          )}
        </Lista>
      )}
    </Tela>
  );
}
