import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { somarDias } from '@/core/datas';
import { fechada } from '@/negocio/visitas/visita';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { useAbrir } from '@/ui/navegacao/abrir';
import { radius, spacing } from '@/ui/tema/tema';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Link, Toque } from '@/ui/widgets/Toque';
import { rotuloDoPeriodo } from '../calendario';
import { FileiraDeTecnicos } from '../campos/TecnicoPicker';
import { CORES_FONTE, type EventoAgenda } from '../eventos';
import { diasDaGrade } from '../grade/colunas';
import { tecnicoDe } from '../tecnicos';
import { VISOES_AGENDA, VISOES_GRADE } from '../visoes';
import type { Agenda } from './useAgenda';

// The choice of the view, the date and the filters.

type Props = { agenda: Agenda /** What the guided tour points at, where there is no month. */; dataRef?: Ref<View> };

const ATALHOS = [
  ['operacao', 'Operação / Meu dia'],
  ['mes', 'Mês'],
  ['semana', 'Semana'],
] as const;

const TIPOS = [
  ['todos', 'Todos os tipos'],
  ['orcamento_agendamento', 'Orçamentos'],
  ['contrato_visita', 'Contratos'],
  ['compromisso', 'Compromissos'],
  ['os', 'OS'],
] as const;

const calendario = ({ dia, setDia, marcas }: Agenda) => ({
  value: dia,
  onChange: (novo: string) => setDia(novo),
  minDate: '1900-01-01',
  markedDates: Object.keys(marcas),
});

/** Within the screen's bar. */
export function NaBarra({ agenda, dataRef, aoEscolherVisao }: Props & { aoEscolherVisao: () => void }) {
  const { visao, dia, setDia } = agenda;
  const { rotulo, icone } = VISOES_AGENDA[visao];
  const passo = VISOES_GRADE[visao];
  const dias = diasDaGrade(dia, visao, agenda.primeiroDia, Boolean(agenda.config.mostrar_fds));
  const moverGrade = (quantos: number) => setDia(somarDias(dia, quantos));
  const periodo = rotuloDoPeriodo(dias[0] ?? dia, dias.at(-1) ?? dia);
  return (
    <Coluna gap={0} style={estilos.naBarra}>
      <Linha gap={2}>
        <Toque rotulo={`Visualizar como: ${rotulo}`} onPress={aoEscolherVisao} style={[estilos.pilula, estilos.aceso]}>
          <Ico name={icone} size={18} color="branco" />
          <Texto peso="bold" cor="branco">
            {rotulo}
          </Texto>
          <Ico name="chevron-down" size={18} color="branco" />
        </Toque>
        <Coluna flex />
        {ATALHOS.map(([atalho, nome]) => (
          <BotaoDeIcone
            key={atalho}
            icone={VISOES_AGENDA[atalho].icone}
            rotulo={nome}
            cor="branco"
            aria-selected={atalho === visao}
            onPress={() => agenda.setVisao(atalho)}
            style={[estilos.atalho, atalho === visao && estilos.aceso]}
          />
        ))}
      </Linha>
      {passo && (
        <Linha gap={0} entre style={estilos.periodo}>
          <BotaoDeIcone
            icone="chevron-left"
            rotulo="Período anterior"
            cor="branco"
            onPress={() => moverGrade(-passo)}
          />
          <MiniCalendario
            {...calendario(agenda)}
            renderTrigger={(abrir) => (
              <Toque ref={dataRef} rotulo={`Escolher data. Período: ${periodo}`} onPress={abrir} style={{ flex: 1 }}>
                <Texto tipo="destaque" peso="bold" cor="branco" centro>{`${periodo} ▾`}</Texto>
              </Toque>
            )}
          />
          <BotaoDeIcone icone="chevron-right" rotulo="Próximo período" cor="branco" onPress={() => moverGrade(passo)} />
          <Link
            texto="Hoje"
            rotulo="Ir para hoje"
            cor="branco"
            onPress={() => setDia(agenda.hoje)}
            style={{ paddingHorizontal: 10 }}
          />
        </Linha>
      )}
    </Coluna>
  );
}

/** Above each view's content, within the margins of a page. */
export function Controles({ agenda, dataRef }: Props) {
  const abrir = useAbrir();
  const { visao, dia, doDia, tecnicos, tecnicoId, sozinho } = agenda;
  const [escolhendo, setEscolhendo] = useState(false);
  const meuDia = visao === 'operacao';
  const quem = tecnicoId ? (tecnicoDe(tecnicos, tecnicoId)?.nome ?? 'Técnico') : 'Toda a equipe';
  const contar = (eventos: EventoAgenda[]) =>
    (agenda.baixou || eventos.length > 0) && plural(eventos.length, 'atendimento');
  const escolherTecnico = (id: number | null) => {
    agenda.setTecnico(id ?? 'todos');
    setEscolhendo(false);
  };
  return (
    <Coluna gap={6} style={{ paddingTop: spacing.sm }}>
      {!VISOES_GRADE[visao] && (
        <Linha entre quebra gap={4}>
          <View ref={dataRef} collapsable={false}>
            <MiniCalendario compact {...calendario(agenda)} />
          </View>
          {meuDia && !sozinho && (
            <Link
              texto={`${quem} ⌄`}
              cor="texto"
              aria-expanded={escolhendo}
              onPress={() => setEscolhendo(!escolhendo)}
            />
          )}
          <Link texto="Hoje" rotulo="Ir para hoje" onPress={() => agenda.setDia(agenda.hoje)} />
        </Linha>
      )}
      {!sozinho && (!meuDia || escolhendo) && (
        <FileiraDeTecnicos
          nenhum="Todos os técnicos"
          tecnicos={tecnicos}
          valor={tecnicoId ?? null}
          onChange={escolherTecnico}
        />
      )}
      {!meuDia && (
        <Fileira>
          {TIPOS.map(([fonte, nome]) => (
            <Chip
              key={fonte}
              label={nome}
              cor={fonte === 'todos' ? 'marca' : CORES_FONTE[fonte]}
              selected={fonte === agenda.fonte}
              onPress={() => agenda.setFonte(fonte)}
            />
          ))}
        </Fileira>
      )}
      {visao !== 'historico' && (
        <Button
          size="sm"
          icone="routes"
          title={juntar(['Rota do dia', contar(doDia.filter((evento) => !fechada(evento)))])}
          onPress={() => abrir('RotaDia', { data: dia, tecnico_id: tecnicoId })}
        />
      )}
      {visao === 'mes' && (
        <Button
          size="sm"
          variant="ghost"
          title={juntar([`Abrir dia ${fmt.date(dia)}`, contar(doDia)])}
          onPress={() => agenda.setVisao('operacao')}
          style={{ marginBottom: -spacing.sm }}
        />
      )}
    </Coluna>
  );
}

const estilos = StyleSheet.create({
  naBarra: { marginVertical: -spacing.xs },
  pilula: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 36,
    paddingHorizontal: spacing.md,
    borderRadius: radius.full,
  },
  atalho: { height: 36, borderRadius: radius.full },
  aceso: { backgroundColor: 'rgba(0,0,0,.2)' },
  periodo: { marginHorizontal: -10, marginBottom: -spacing.sm },
});
