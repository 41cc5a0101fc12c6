import { StyleSheet } from 'react-native';
import { meioDia, somarDias } from '@/core/datas';
import { comoHora, horaMin } from '@/core/horas';
import { useContorno } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';
import { DIAS_CURTOS } from '../calendario';

type Props = { valor: string; onChange: (valor: string) => void };

/** A day, stepped through one at a time. */
export const CampoData = ({ valor, onChange }: Props) => (
  <Linha gap={0} entre style={[estilos.caixa, { borderColor: useContorno() }]}>
    <BotaoDeIcone
      icone="chevron-left"
      rotulo="Dia anterior"
      cor="acento"
      style={estilos.seta}
      onPress={() => onChange(somarDias(valor, -1))}
    />
    <Coluna centro gap={0}>
      <Texto tipo="destaque" peso="bold" anuncia>
        {fmt.date(valor)}
      </Texto>
      <Texto tipo="rotulo">{DIAS_CURTOS[meioDia(valor).getDay()]}</Texto>
    </Coluna>
    <BotaoDeIcone
      icone="chevron-right"
      rotulo="Próximo dia"
      cor="acento"
      style={estilos.seta}
      onPress={() => onChange(somarDias(valor, 1))}
    />
  </Linha>
);

const Roda = ({ nome, texto, girar }: { nome: string; texto: string; girar: (sentido: 1 | -1) => void }) => (
  <Coluna centro gap={0}>
    <BotaoDeIcone
      icone="chevron-up"
      rotulo={`Aumentar ${nome}`}
      cor="acento"
      style={estilos.degrau}
      onPress={() => girar(1)}
    />
    <Texto tipo="titulo" anuncia>
      {texto}
    </Texto>
    <BotaoDeIcone
      icone="chevron-down"
      rotulo={`Diminuir ${nome}`}
      cor="acento"
      style={estilos.degrau}
      onPress={() => girar(-1)}
    />
  </Coluna>
);

/** A clock time on two wheels. Each goes round by itself: the minutes never carry into the hour. */
function CampoHora({ valor, onChange }: Props) {
  const hora = Math.floor(horaMin(valor) / 60);
  const minuto = horaMin(valor) % 60;
  const quarto = (sentido: 1 | -1) =>
    ((sentido > 0 ? Math.floor(minuto / 15) : Math.ceil(minuto / 15)) + sentido + 4) % 4;
  return (
    <Linha gap={0} style={[estilos.caixa, { borderColor: useContorno() }]}>
      <Roda
        nome="hora"
        texto={valor.slice(0, 2)}
        girar={(sentido) => onChange(comoHora(((hora + sentido + 24) % 24) * 60 + minuto))}
      />
      <Texto tipo="titulo">:</Texto>
      <Roda
        nome="minutos"
        texto={valor.slice(3, 5)}
        girar={(sentido) => onChange(comoHora(hora * 60 + quarto(sentido) * 15))}
      />
    </Linha>
  );
}

type Quando = { data: string; hora: string };

export const DataEHora = ({ data, hora, aoMudar }: Quando & { aoMudar: (mudanca: Partial<Quando>) => void }) => (
  <Linha topo gap="md">
    <Coluna flex>
      <Texto tipo="rotulo">DATA</Texto>
      <CampoData valor={data} onChange={(nova) => aoMudar({ data: nova })} />
    </Coluna>
    <Coluna>
      <Texto tipo="rotulo">HORÁRIO</Texto>
      <CampoHora valor={hora} onChange={(nova) => aoMudar({ hora: nova })} />
    </Coluna>
  </Linha>
);

const estilos = StyleSheet.create({
  caixa: { minHeight: 92, borderWidth: 1, borderRadius: radius.md },
  seta: { width: 38, height: 88 },
  degrau: { height: 32 },
});
