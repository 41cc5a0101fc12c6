import { avisoDaData, slotsDoDia } from '@/negocio/agenda/horariosLivres';
import { useCarga } from '@/ui/tela/useCarga';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { dicaDeViagem } from './consultas';
import type { Dados } from './formulario';

// What the phone knows about the time that is being chosen.

/** The free starts of the form's day. */
export function TiraHorarios({ dados, onEscolher }: { dados: Dados; onEscolher: (hora: string) => void }) {
  const { data, hora: horaSel, tecnicoId, duracao, tipo, presencial } = dados;
  const slots = useCarga((bd) => slotsDoDia(bd, data, tecnicoId, duracao, { tipo, presencial }), {
    filtros: [data, tecnicoId, duracao, tipo, presencial],
  }).dados;
  if (!slots?.length) return null;
  const livres = slots.filter(({ livre }) => livre);
  return (
    <Coluna>
      <Linha entre quebra gap={2}>
        <Texto tipo="rotulo">HORÁRIOS LIVRES DESTE DIA</Texto>
        <Texto tipo="legenda" cor={livres.length > 0 ? 'secundario' : 'aviso'}>
          {livres.length > 0 ? plural(livres.length, 'disponível', 'disponíveis') : 'nenhum disponível'}
        </Texto>
      </Linha>
      {livres.length > 0 ? (
        <Fileira>
          {livres.map(({ hora }) => (
            <Chip key={hora} label={hora} selected={hora === horaSel} onPress={() => onEscolher(hora)} />
          ))}
        </Fileira>
      ) : (
        <Texto tipo="legenda">O dia está cheio ou fora do expediente. Troque a data ou use "Dia todo".</Texto>
      )}
    </Coluna>
  );
}

export function AvisoDeViagem({ dados }: { dados: Dados }) {
  const { latitude, longitude, data, hora, tecnicoId } = dados;
  const dica = useCarga((bd) => dicaDeViagem(bd, dados), {
    filtros: [latitude, longitude, data, hora, tecnicoId],
  }).dados;
  return dica ? <Aviso tom={dica.cabe ? 'marca' : 'aviso'} icone="car-outline" texto={dica.texto} /> : null;
}

/** What speaks against the day or the time. */
export function AvisoAgenda({
  dados: { data, hora, tecnicoId, duracao, diaTodo },
}: {
  dados: Pick<Dados, 'data' | 'hora' | 'tecnicoId' | 'duracao' | 'diaTodo'>;
}) {
  const inicio = diaTodo ? null : hora;
  const aviso = useCarga((bd) => avisoDaData(bd, data, inicio, tecnicoId, duracao), {
    filtros: [data, inicio, tecnicoId, duracao],
  }).dados;
  return aviso ? <Aviso tom={aviso.tipo === 'ponte' ? 'marca' : 'aviso'} texto={aviso.texto} /> : null;
}
