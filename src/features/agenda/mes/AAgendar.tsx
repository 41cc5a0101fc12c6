import { useState } from 'react';
import { spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import type { OsParaAgendar } from '../agendar/ordens';
import { CORES_FONTE } from '../eventos';

/** The orders that wait for a date. */
export function AAgendar({
  ordens,
  aoEscolher,
}: {
  ordens: readonly OsParaAgendar[];
  aoEscolher: (os: OsParaAgendar) => void;
}) {
  const [aberta, setAberta] = useState(false);
  if (ordens.length === 0)
    return (
      <Cartao style={{ gap: 2 }}>
        <Texto tipo="destaque">Nenhuma OS esperando data</Texto>
        <Texto tipo="legenda">Toda ordem de serviço aberta já tem dia marcado.</Texto>
      </Cartao>
    );
  const acao = aberta ? 'Fechar' : 'Abrir';
  return (
    <Cartao faixa={CORES_FONTE.os} style={{ gap: 0, paddingVertical: spacing.xs }}>
      <Toque rotulo={`A agendar: ${ordens.length} OS sem data. ${acao} a lista.`} onPress={() => setAberta(!aberta)}>
        <Linha style={{ minHeight: ALVO }}>
          <Texto tipo="rotulo" tamanho="sm" cor={CORES_FONTE.os} flex>{`A AGENDAR · ${ordens.length}`}</Texto>
          <Texto tipo="legenda">{acao.toLowerCase()}</Texto>
          <Ico name={aberta ? 'chevron-up' : 'chevron-down'} size={20} color="secundario" />
        </Linha>
      </Toque>
      {aberta &&
        ordens.map((os) => (
          <Toque key={os.id} onPress={() => aoEscolher(os)}>
            <Linha style={{ minHeight: ALVO }}>
              <Badge size="sm" tom={CORES_FONTE.os} label={`#${os.numero ?? ''}`} />
              <Texto linhas={1} flex>
                {os.cliente_nome || '—'}
              </Texto>
              <Ico name="calendar-plus" size={20} color={CORES_FONTE.os} />
            </Linha>
          </Toque>
        ))}
    </Cartao>
  );
}
