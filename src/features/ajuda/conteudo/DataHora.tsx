/*
 * Edits a day and a time that the parent holds as one text. No draft is kept: each render reads
 * the parts out of that text, and each choice writes the whole text back through the callback.
 * Only the open state of the time sheet is local, so choices take effect at once and the button
 * "Pronto" merely closes the sheet.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { diaCivilISO } from '@/core/datas';
import { doisDigitos } from '@/core/numeros';
import { MiniCalendario } from '@/ui/campos/MiniCalendario';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Opcoes } from '@/ui/widgets/Opcoes';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';

/**
 * Builds pairs of value and label, both the same two digits: contar(12, 5) runs 00, 05, 10 up to
 * 55.
 */
const contar = (quantos: number, passo: number) =>
  Array.from({ length: quantos }, (_, n): [string, string] => {
    const texto = doisDigitos(n * passo);
    return [texto, texto];
  });
const HORAS = contar(24, 1);
const MINUTOS = contar(12, 5);

type Props = {
  rotulo: string;
  valor: string | null;
  aoMudar: (valor: string) => void;
  /** The time that a day alone gets. */
  padrao: { hora: string; minuto: string };
};

/** A day and a time as they stand on the wall: no zone is ever applied. */
export function DataHora({ rotulo, valor, aoMudar, padrao }: Props) {
  const [escolhendo, setEscolhendo] = useState(false);
  // Accepts a space or a T between day and time and ignores what follows the minutes, so 14:37:20
  // is read as 14 and 37. If the text does not match, all three parts are undefined and the field
  // reads 'Não definido'.
  const [, dia, hora, minuto] = /^(\d{4}-\d\d-\d\d)[ T](\d\d):(\d\d)/.exec(valor ?? '') ?? [];
  const escrito = dia && `${fmt.date(dia)} às ${hora}:${minuto}`;
  // Each part is the new one, else the current one, else a default, so the result is complete
  // after a single choice. With nothing set and a padrao of 08 and 30, choosing hour 09 gives the
  // day from diaCivilISO() and 09:30:00. A minute such as 37, which is not among the options,
  // survives a change of day or hour; seconds are written as 00.
  const mudar = (novo: { dia?: string; hora?: string; minuto?: string }) =>
    aoMudar(
      `${novo.dia ?? dia ?? diaCivilISO()} ${novo.hora ?? hora ?? padrao.hora}:${novo.minuto ?? minuto ?? padrao.minuto}:00`,
    );
  const verbo = dia ? 'Mudar' : 'Escolher';
  return (
    <Coluna gap="xs" role="group" aria-label={rotulo}>
      <Texto tipo="rotulo">{rotulo}</Texto>
      <Texto tipo="destaque">{escrito ?? 'Não definido'}</Texto>
      <Linha quebra gap="lg">
        <MiniCalendario
          value={dia}
          minDate="2020-01-01"
          onChange={(novo) => mudar({ dia: novo })}
          renderTrigger={(abrir) => <Link icone="calendar-outline" texto={`${verbo} data`} onPress={abrir} />}
        />
        <Link icone="clock-outline" texto={`${verbo} hora`} onPress={() => setEscolhendo(true)} />
        {dia && <Link texto="Limpar" cor="perigo" onPress={() => aoMudar('')} />}
      </Linha>
      <Folha visible={escolhendo} onClose={() => setEscolhendo(false)}>
        <ScrollView contentContainerStyle={{ gap: spacing.md }}>
          <Opcoes rotulo="Hora" opcoes={HORAS} valor={hora} aoMudar={(nova) => mudar({ hora: nova })} />
          <Opcoes rotulo="Minutos" opcoes={MINUTOS} valor={minuto} aoMudar={(novo) => mudar({ minuto: novo })} />
          <Texto centro>{escrito ?? 'Escolha a hora e os minutos.'}</Texto>
          <Button title="Pronto" onPress={() => setEscolhendo(false)} />
        </ScrollView>
      </Folha>
    </Coluna>
  );
}
