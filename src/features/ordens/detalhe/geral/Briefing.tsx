import { localizar } from '@/core/sync/nomes/localizar';
import type { Briefing } from '@/features/ordens/servico';
import { quantia } from '@/negocio/ordens/regras';
import { alertar } from '@/platform/alertas';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Dobra } from '@/ui/widgets/Dobra';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { TextoCortado } from '@/ui/widgets/TextoCortado';
import { Toque } from '@/ui/widgets/Toque';

// What the service adds to an order while there is signal.

const PRAZOS = new Map<string, { tom: string; icone: NomeIcone }>([
  ['atrasada', { tom: '#dc2626', icone: 'alert-outline' }],
  ['parada', { tom: '#b45309', icone: 'pause-circle-outline' }],
  ['agora', { tom: '#0891b2', icone: 'clock-outline' }],
  ['em_curso', { tom: '#15803d', icone: 'progress-clock' }],
]);

export function Prazo({ prazo }: Briefing) {
  const visual = PRAZOS.get(prazo?.estado ?? '');
  return visual ? <Aviso {...visual} titulo={prazo?.texto} /> : null;
}

export function LevarNoCarro({ carga }: Briefing) {
  if (!carga?.length) return null;
  return (
    <Dobra titulo={`Levar no carro (${carga.length})`} icone="truck-outline" abertaNoInicio>
      {carga.map((item, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the entries have no ids, and are replaced as a whole
        <Linha key={i}>
          <Texto cor="marca" peso="bold">
            {juntar([quantia(item.quantidade), item.unidade], ' ')}
          </Texto>
          <TextoCortado flex linhas={1}>
            {item.descricao}
          </TextoCortado>
          {item.parcial ? (
            <Texto cor="aviso" peso="bold">
              falta
            </Texto>
          ) : null}
        </Linha>
      ))}
    </Dobra>
  );
}

export function NesteCliente({ cliente }: Briefing) {
  const navigation = useNavegacao();
  const { total_os = 0, ultima, garantias, equipamentos } = cliente ?? {};
  const abrirUltima = useAcao(async () => {
    const id = await localizar('os', ultima?.id);
    if (id === null) alertar('OS não encontrada.', 'Este atendimento não está neste aparelho.');
    else if (navigation.isFocused()) navigation.push('OSDetail', { id });
  });
  if (!total_os && !garantias?.length && !equipamentos?.length) return null;
  return (
    <Dobra titulo="Neste cliente" icone="history" abertaNoInicio>
      {ultima && (
        <Toque onPress={() => abrirUltima.executar()}>
          <Texto>
            Última visita em {ultima.quando} —{' '}
            <Trecho cor="marca" peso="bold">
              {ultima.titulo || ultima.numero}
            </Trecho>
            {total_os > 1 && `  ·  ${total_os} atendimentos no total`}
          </Texto>
        </Toque>
      )}
      {garantias?.map(({ id, ate, acionada }) => (
        <Linha key={id}>
          <Ico name="shield-check-outline" size={18} color="sucesso" />
          <Texto flex cor="sucesso">
            {juntar([`Garantia vigente até ${ate}`, acionada && 'já acionada'])}
          </Texto>
        </Linha>
      ))}
      {equipamentos?.length ? <Texto tipo="rotulo">Já instalado aqui</Texto> : null}
      {equipamentos?.map(({ nome, local, instalado_em, serie, na_garantia, garantia_ate }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: as above
        <Coluna key={i} gap={0}>
          <Texto peso="bold">{nome}</Texto>
          <Texto tipo="legenda">
            {juntar(
              [
                juntar([local, instalado_em, serie && `série ${serie}`]),
                na_garantia && `na garantia até ${garantia_ate}`,
              ],
              '  ·  ',
            )}
          </Texto>
        </Coluna>
      ))}
    </Dobra>
  );
}
