import { useState } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';
import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { Folha } from '@/ui/folhas/Folha';
import { spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { HERO } from './cores';
import { descreverVisita, resumoDasVisitas, type Visita } from './visitas';

/** Whether the client has opened the link, and a tap away who did. */
export function VisitasDoLink({ orcamento, visitas }: { orcamento: Orcamento; visitas: readonly Visita[] }) {
  const [aberta, setAberta] = useState(false);
  const { height } = useWindowDimensions();
  const resumo = resumoDasVisitas(orcamento);
  const cor = resumo ? HERO.ok : HERO.apagado;
  const linha = (
    <Linha>
      <Ico name={resumo ? 'eye-check-outline' : 'eye-off-outline'} size={18} color={cor} />
      <Texto peso="semibold" cor={cor} exata flex>
        {resumo ?? 'Cliente ainda não abriu o link'}
        {visitas.length > 0 && (
          <Trecho cor={HERO.realce} exata>
            {'  ver ›'}
          </Trecho>
        )}
      </Texto>
    </Linha>
  );
  if (visitas.length === 0) return linha;
  return (
    <>
      <Toque onPress={() => setAberta(true)}>{linha}</Toque>
      <Folha visible={aberta} titulo="Quem abriu o link" onClose={() => setAberta(false)}>
        <ScrollView style={{ maxHeight: height * 0.75 - 70 }} contentContainerStyle={{ gap: spacing.lg }}>
          <Texto cor="secundario">
            Cada linha é um visitante diferente. Várias pessoas indicam que a proposta está circulando.
          </Texto>
          {visitas.map((visita) => {
            const { icone, quem, onde, quando } = descreverVisita(visita);
            return (
              <Linha key={visita.id} gap="md">
                <Avatar icone={icone} quadrado />
                <Coluna flex gap={0}>
                  <Texto tipo="destaque">{quem}</Texto>
                  <Texto tipo="legenda">{onde}</Texto>
                  <Texto tipo="legenda">{quando}</Texto>
                </Coluna>
              </Linha>
            );
          })}
          <Texto tipo="legenda">
            O endereço aparece parcial e a pessoa não é identificada — só o suficiente para você distinguir aberturas de
            lugares diferentes.
          </Texto>
        </ScrollView>
      </Folha>
    </>
  );
}
