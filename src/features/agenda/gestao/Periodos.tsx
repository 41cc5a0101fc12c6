import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { diaCivilISO, somarDias } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { deFolga, lerFolgas } from '@/negocio/agenda/ocupacao';
import { confirmar } from '@/ui/folhas/confirmar';
import { escolher } from '@/ui/folhas/escolher';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { comOpacidade } from '@/ui/tema/cores';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { comMaiuscula } from '@/ui/textos/formatos';
import { iniciais, primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Cartao } from '@/ui/widgets/Cartao';
import { Progresso } from '@/ui/widgets/Progresso';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import {
  DIAS_CURTOS,
  diaDaSemana,
  diaDoMes,
  diasSeguidos,
  fimDeSemana,
  mesCurto,
  somarMeses,
  tituloDoMes,
} from '../calendario';
import { type Falta, lerCarga, lerFaltas, lerHoras, type Membro, marcarDisponib, removerFalta } from './membros';

// The tabs that show a week or a month of the team.

type Props = {
  membros: readonly Membro[];
  /** The week's Monday, or a day of the month. */
  dia: string;
  irPara: (dia: string) => void;
  /** Another value reads everything again. */
  versao: number;
};

export const Sinal = ({ membro, size }: { membro: Membro; size?: number }) => (
  <Avatar letras={iniciais(membro.nome)} bg={membro.cor_agenda} size={size} />
);

const Passos = ({
  rotulo,
  nomes,
  andar,
}: {
  rotulo: string;
  nomes: [string, string];
  andar: (passos: number) => void;
}) => (
  <Linha entre>
    <BotaoDeIcone icone="chevron-left" rotulo={nomes[0]} onPress={() => andar(-1)} />
    <Texto tipo="destaque" peso="bold" anuncia>
      {rotulo}
    </Texto>
    <BotaoDeIcone icone="chevron-right" rotulo={nomes[1]} onPress={() => andar(1)} />
  </Linha>
);

const SemMembros = () => (
  <Texto cor="secundario" centro>
    Nenhum membro ativo
  </Texto>
);

function Semana({
  membros,
  dia: segunda,
  irPara,
  celula,
}: Props & { celula: (membro: Membro, dia: string) => ReactNode }) {
  const dias = diasSeguidos(segunda, 7);
  const domingo = somarDias(segunda, 6);
  const hoje = diaCivilISO();
  const presentes = membros.filter(({ status }) => status !== 'inativo');
  return (
    <>
      <Passos
        rotulo={`${diaDoMes(segunda)} – ${diaDoMes(domingo)} ${comMaiuscula(mesCurto(domingo))} ${domingo.slice(0, 4)}`}
        nomes={['Semana anterior', 'Próxima semana']}
        andar={(passos) => irPara(somarDias(segunda, 7 * passos))}
      />
      <Cartao style={estilos.grade}>
        <Linha gap={2}>
          <View style={estilos.quem} />
          {dias.map((dia) => (
            <Texto
              key={dia}
              tamanho="xs"
              centro
              flex
              cor={dia === hoje ? 'marca' : 'secundario'}
              peso={dia === hoje ? 'extrabold' : 'medium'}
            >
              {`${DIAS_CURTOS[diaDaSemana(dia)]}\n${diaDoMes(dia)}`}
            </Texto>
          ))}
        </Linha>
        {presentes.map((membro) => (
          <Linha key={membro.id} gap={2}>
            <Coluna centro gap={0} style={estilos.quem}>
              <Sinal membro={membro} size={26} />
              <Texto tamanho="xs" linhas={1}>
                {primeiroNome(membro.nome)}
              </Texto>
            </Coluna>
            {dias.map((dia) => (
              <View key={dia} style={{ flex: 1 }}>
                {celula(membro, dia)}
              </View>
            ))}
          </Linha>
        ))}
      </Cartao>
      {presentes.length === 0 && <SemMembros />}
    </>
  );
}

const Nada = () => (
  <Texto cor="apagado" centro>
    —
  </Texto>
);

const TIPOS_DE_FALTA = { folga: 'Folga', ferias: 'Férias', meio_periodo: 'Meio período' };

export function Disponibilidade(props: Props) {
  const domingo = somarDias(props.dia, 6);
  const filtros = [props.dia, props.versao];
  const { dados: faltas, recarregar } = useCarga((bd) => lerFaltas(bd, props.dia, domingo), { filtros });
  const folgas = useCarga((bd) => lerFolgas(bd, props.dia, domingo), { filtros }).dados;
  const marcar = useAcao(
    async ({ id }: Membro, dia: string, tipo: string) => {
      await marcarDisponib(await getDb(), id, dia, tipo);
      await recarregar();
    },
    { mensagem: 'Não foi possível salvar a indisponibilidade.' },
  );
  const remover = useAcao(async ({ nome }: Membro, { id, tipo, data }: Falta) => {
    if (
      !(await confirmar('Remover indisponibilidade', `Remover registro de ${tipo} de ${nome} em ${data}?`, {
        sim: 'Remover',
        destrutivo: true,
      }))
    )
      return;
    await removerFalta(await getDb(), id);
    await recarregar();
  });
  const perguntar = (membro: Membro, dia: string) =>
    escolher('Marcar indisponibilidade', `Tipo para ${membro.nome} em ${dia}:`, [
      ...Object.entries(TIPOS_DE_FALTA).map(([tipo, texto]) => ({
        texto,
        aoPressionar: () => marcar.executar(membro, dia, tipo),
      })),
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  const celula = (membro: Membro, dia: string) => {
    if (fimDeSemana(diaDaSemana(dia))) return <Nada />;
    const falta = faltas?.find(({ membro_id, data }) => membro_id === membro.id && data === dia);
    const folga = !falta && deFolga(folgas?.(dia) ?? [], membro.tecnico_id);
    if (folga)
      return (
        <View style={estilos.celula} role="img" aria-label={`${membro.nome} em ${dia}: de folga`}>
          <Texto>⚫</Texto>
        </View>
      );
    return (
      <Toque
        rotulo={`${membro.nome} em ${dia}: ${falta ? 'indisponível' : 'disponível'}`}
        hitSlop={0}
        onPress={() => (falta ? remover.executar(membro, falta) : perguntar(membro, dia))}
        style={[estilos.celula, falta && { backgroundColor: comOpacidade(palette.brand, 0.15) }]}
      >
        <Texto>{falta ? '⚫' : '✅'}</Texto>
      </Toque>
    );
  };
  return <Semana {...props} celula={celula} />;
}

const corDaCarga = (jobs: number) => (jobs >= 5 ? '#dc2626' : jobs >= 3 ? '#d97706' : '#16a34a');

export function CargaDaSemana(props: Props) {
  const jobsDe = useCarga((bd) => lerCarga(bd, props.dia, somarDias(props.dia, 6)), {
    filtros: [props.dia, props.versao],
  }).dados;
  const celula = ({ nome }: Membro, dia: string) => {
    const jobs = jobsDe?.(nome, dia);
    if (!jobs) return <Nada />;
    return (
      <View style={[estilos.celula, { backgroundColor: comOpacidade(corDaCarga(jobs), 0.12) }]}>
        <Texto peso="bold" cor={corDaCarga(jobs)}>
          {jobs}
        </Texto>
      </View>
    );
  };
  return (
    <>
      <Semana {...props} celula={celula} />
      <Texto tipo="legenda" centro>
        Jobs por dia (OS + visitas + agendamentos + compromissos)
      </Texto>
    </>
  );
}

const META = 160;

export function HorasDoMes({ membros, dia, irPara, versao }: Props) {
  const porNome = useCarga((bd) => lerHoras(bd, dia.slice(0, 7)), { assunto: [dia], filtros: [versao] }).dados;
  const ativos = membros.filter(({ status }) => status === 'ativo');
  return (
    <>
      <Passos
        rotulo={tituloDoMes(dia)}
        nomes={['Mês anterior', 'Próximo mês']}
        andar={(passos) => irPara(somarMeses(dia, passos))}
      />
      {ativos.map((membro) => {
        const horas = porNome?.get(membro.nome) ?? 0;
        const parte = Math.round(Math.min(1, horas / META) * 100);
        return (
          <Cartao key={membro.id}>
            <Linha gap="md">
              <Sinal membro={membro} />
              <Coluna flex gap={0}>
                <Texto tipo="destaque" linhas={1}>
                  {membro.nome}
                </Texto>
                <Texto tipo="legenda">{`Meta: ${META}h · Trabalhado: ${horas.toFixed(1)}h (${parte}%)`}</Texto>
              </Coluna>
            </Linha>
            <Progresso rotulo={`Horas de ${membro.nome}`} parte={parte} cor={horas >= META ? 'sucesso' : 'marca'} />
          </Cartao>
        );
      })}
      {ativos.length === 0 && <SemMembros />}
    </>
  );
}

const estilos = StyleSheet.create({
  grade: { gap: spacing.sm, padding: spacing.sm },
  quem: { width: 52 },
  celula: { height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
});
