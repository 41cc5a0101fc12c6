/*
 * Shows today's visits as one column per team member, with a search field above. The visits and
 * the team come from `central`; `OperacaoPainel.distribuir` sorts them into columns and supplies
 * the minutes of each, and every visit is then drawn by `Visita`. The search text lives in the
 * parent and is applied to all columns at once. Opening a visit and adjusting it both go through
 * `ir`, which differs only in the `alterar` flag.
 */
import { StyleSheet } from 'react-native';
import type { VisitaDaOperacao } from '@/negocio/operacao/dia';
import { fechada, hm } from '@/negocio/visitas/visita';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { Pagina } from '@/ui/tela/Pagina';
import { spacing } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Link, Toque } from '@/ui/widgets/Toque';
import type { PropsDaAba } from './aba';
import { nomeAtendimento } from './central';
import { CORES } from './fila';
import { OperacaoPainel } from './operacaoPainel';

type Props = PropsDaAba & { busca: string; setBusca: (texto: string) => void; reagenda: boolean };

/**
 * Whatever is not used here, `ir` and `reagenda` among it, is gathered in `acoes` and passed on to
 * each visit.
 */
export function AbaDistribuicao({ central, refreshControl, busca, setBusca, ...acoes }: Props) {
  // The name that a visit shows is the one that is searched for.
  const visitas = central?.doDia.map((visita) => ({ ...visita, os_titulo: nomeAtendimento(central, visita) }));
  // While `central` has not arrived, visits and team are empty lists, so the page and its search
  // field can already be drawn.
  const colunas = OperacaoPainel.distribuir(visitas ?? [], central?.equipe ?? [], busca);
  return (
    <Pagina refreshControl={refreshControl}>
      <Coluna gap={2}>
        <Texto role="heading" tipo="destaque">
          Distribuição de hoje
        </Texto>
        <Texto tipo="legenda">
          Cada visita aparece no titular. A carga indicada soma as durações previstas; não comprova disponibilidade.
        </Texto>
      </Coluna>
      <EntradaDeBusca
        placeholder="Buscar serviço ou cliente"
        accessibilityLabel="Buscar atendimento na distribuição"
        value={busca}
        onChangeText={setBusca}
      />
      <Fileira>
        {colunas.map(({ id, nome, visitas, minutos }) => (
          <Cartao key={id} style={estilos.coluna}>
            <Coluna gap={0}>
              <Texto role="heading" tipo="destaque" linhas={2}>
                {nome}
              </Texto>
              <Texto tipo="legenda">
                {plural(visitas.length, 'visita')} · {minutos} min previstos em aberto
              </Texto>
            </Coluna>
            {visitas.length === 0 && <Texto cor="apagado">Sem visitas neste filtro.</Texto>}
            {visitas.map((visita) => (
              <Visita key={visita.id} visita={visita} {...acoes} />
            ))}
          </Cartao>
        ))}
      </Fileira>
    </Pagina>
  );
}

/**
 * A visit as it comes out of the distribution: `os_titulo` holds the name set above, and the two
 * flags drive the overlap warning and the note on shared work.
 */
type Distribuida = VisitaDaOperacao & { os_titulo: string; conflito: boolean; compartilhada: boolean };

function Visita({ visita, ir, reagenda }: Pick<Props, 'ir' | 'reagenda'> & { visita: Distribuida }) {
  const { os_titulo: nome, conflito, check_in_em } = visita;
  // Being closed is tested before the check-in, because a closed visit may carry one too and would
  // otherwise read as still running. The result also decides below whether the adjust link
  // appears: only a visit neither started nor closed offers it, and only where `reagenda` is true.
  const andamento = fechada(visita) ? 'Encerrada' : check_in_em ? 'Em execução' : 'Programada';
  // An all-day visit has no meaningful starting hour, so words replace the time.
  const quando = juntar([visita.dia_inteiro ? 'A qualquer hora' : hm(visita.janela_inicio), andamento]);
  // False when the visit is not shared; `juntar` then leaves it out of the spoken text and the JSX
  // draws nothing.
  const dividida = visita.compartilhada && 'Atendimento compartilhado';
  return (
    <Coluna gap={2}>
      <Divisa />
      <Toque
        rotulo={`${nome}. ${conflito ? 'Possível sobreposição. ' : ''}Abrir visita`}
        accessibilityValue={{ text: juntar([visita.cliente_nome, quando, dividida], ', ') }}
        style={estilos.visita}
        onPress={() => ir({ visita })}
      >
        <Texto peso="bold" linhas={2}>
          {nome}
        </Texto>
        {visita.cliente_nome ? <Texto tipo="legenda">{visita.cliente_nome}</Texto> : null}
        <Texto tipo="legenda" cor="texto">
          {quando}
        </Texto>
        {conflito && (
          <Texto tipo="legenda" peso="bold" cor={CORES.vermelho}>
            Possível sobreposição de equipe
          </Texto>
        )}
        {dividida && <Texto tipo="legenda">{dividida}</Texto>}
      </Toque>
      {reagenda && andamento === 'Programada' && (
        <Link texto="Ajustar equipe / horário" onPress={() => ir({ visita, alterar: true })} />
      )}
    </Coluna>
  );
}

/**
 * Columns have a fixed width and align to the start, so a short one keeps its own height instead
 * of stretching to the tallest.
 */
const estilos = StyleSheet.create({
  coluna: { width: 188, alignSelf: 'flex-start', gap: spacing.sm, padding: spacing.md },
  visita: { paddingTop: spacing.xs },
});
