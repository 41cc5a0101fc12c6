/*
 * Renders the card that sets the current order against the suggested one and lets the user take
 * the suggestion. What it shows comes from `plano.previa`: the answer supplies both totals, the
 * delays and the impediments, and the accepted keys decide whether the apply button can be
 * pressed. The card keeps no state of its own, so ticking a delay, switching the order on the map
 * and applying all go back through the plan, the parent or the `useAplicar` hook.
 */
import { Marcacao } from '@/ui/campos/Marcacao';
import { fmtMin } from '@/ui/textos/duracoes';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao, Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { fmtKm } from '../formatos';
import { atrasosPendentes, paradaDoPlano, podeAplicarPlano, rotuloPromessa } from '../planejar/plano';
import { Medida } from './Paineis';
import type { AcoesDaRota } from './useAcoesDaRota';
import { type Plano, useAplicar } from './usePlano';
import type { RotaDoDia } from './useRotaDoDia';

type Props = { dia: RotaDoDia; plano: Plano; acoes: AcoesDaRota; aoAlternar: () => void };

/** The current order beside the suggested one, with each delay that the suggestion would cause. */
export function Comparacao({ dia, plano, acoes, aoAlternar }: Props) {
  const { acesso, operacao } = dia;
  // Stays above the early return, because React needs the same hooks on each render and the
  // preview can come and go while the card is mounted.
  const { confirmarAplicar, aplicando } = useAplicar(dia, plano, acoes.navegacao.perguntar);
  // Without a preview, or with one that holds no suggestion, the card renders nothing, so the
  // parent can mount it unconditionally.
  if (!plano.previa?.resposta.sugerida) return null;
  const { resposta, aceitos } = plano.previa;
  const { sugerida } = plano.previa.resposta;
  // The explicit flag wins, even when it is false; the access rules count only when the flag is
  // null or undefined.
  const aplica = operacao.rota?.aplicar_ordem ?? (acesso.veDeslocamentoDaEquipe || acesso.temAcesso('os_gerenciar'));
  // Missing support counts as no support. The apply button then stays visible but disabled, and
  // the legend below it gives the reason.
  const guardaOrdem = operacao.suporte?.ordem_rota === true;
  // `as const` keeps each pair a tuple, so the destructuring below gets a title and totals. The
  // titles also serve as React keys and must differ.
  const lados = [
    ['Sequência atual', resposta.atual.totais],
    ['Sugestão', sugerida.totais],
  ] as const;
  return (
    <Cartao titulo="Compare antes de decidir" icone="compare-horizontal">
      <Linha style={{ alignItems: 'stretch' }}>
        {lados.map(([titulo, { km, deslocamento_min, termino }]) => (
          <Medida
            key={titulo}
            titulo={titulo}
            valor={fmtKm(km)}
            nota={`${fmtMin(deslocamento_min)} dirigindo\nTérmino ~${termino}`}
          />
        ))}
      </Linha>
      <Texto cor="secundario">
        {resposta.comparacao?.mesma_ordem
          ? 'A consulta manteve a sequência atual.'
          : 'Menor distância pode significar um término mais tarde. Confira horários, almoço e retorno.'}
      </Texto>
      {!sugerida.viavel && (
        <Texto role="alert" cor="aviso" peso="bold">
          Esta sugestão viola as regras de horário e não pode ser aplicada.
        </Texto>
      )}
      {sugerida.atrasos?.map(({ chave, promessa, chegada_prevista, atraso_min, situacao }) => {
        // A delay carries just the key of its stop. When the lookup finds no stop, the note falls
        // back to 'Atendimento' and leaves out both links.
        const parada = paradaDoPlano(resposta, chave);
        // A tolerated delay of 12 minutes reads "12 min de atraso (dentro da tolerância)" and has
        // no checkbox; only 'confirmar' asks for the user's acceptance.
        const tolerado = situacao === 'tolerado' ? ' (dentro da tolerância)' : '';
        return (
          <Nota key={chave} faixa="aviso">
            <Texto tipo="destaque">{parada?.cliente || parada?.titulo || 'Atendimento'}</Texto>
            <Texto cor="aviso">
              {`${rotuloPromessa(promessa)} · previsão ${chegada_prevista} · ${atraso_min} min de atraso${tolerado}`}
            </Texto>
            {situacao === 'confirmar' && (
              <Marcacao
                titulo="Aceito este atraso"
                valor={aceitos.includes(chave)}
                disabled={aplicando}
                aoMudar={() => plano.alternarAtraso(chave)}
              />
            )}
            {parada && (
              <Linha gap="lg" quebra>
                {acoes.reagenda && <Link texto="Remarcar" onPress={() => acoes.abrirParada(parada)} />}
                <Link texto="Avisar atraso" onPress={() => acoes.avisarAtraso(parada, chegada_prevista)} />
              </Linha>
            )}
          </Nota>
        );
      })}
      {[...new Set(sugerida.impedimentos?.map(({ motivo }) => motivo))].map((motivo) => (
        <Texto key={motivo} cor="aviso">
          {`Impedimento: ${motivo === 'passa_da_meia_noite' ? 'a jornada ultrapassa o dia' : motivo}`}
        </Texto>
      ))}
      <Button
        title={plano.vendoSugestao ? 'Voltar à sequência atual' : 'Ver sugestão no mapa'}
        variant="outline"
        onPress={aoAlternar}
      />
      {aplica && podeAplicarPlano(resposta) && (
        <Button
          title={aplicando ? 'Aplicando…' : 'Aplicar sequência'}
          disabled={aplicando || !guardaOrdem || atrasosPendentes(sugerida, aceitos).length > 0}
          onPress={confirmarAplicar}
        />
      )}
      {!guardaOrdem && <Texto tipo="legenda">Salvar a sequência depende da atualização do banco no servidor.</Texto>}
      <Texto tipo="legenda">
        A prévia não modifica seus agendamentos. Aplicar salva somente a sequência e a previsão; avisar pelo WhatsApp
        depende do seu envio.
      </Texto>
    </Cartao>
  );
}
