import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { Input } from '@/ui/campos/Input';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { alertarFalha } from '../consultas';
import { buscarTiers, type EdicaoDoTier, PERCENTUAIS, salvarTier, type Tier } from './afiliados';

export function AfiliadoTiersScreen() {
  const consulta = useConsulta(() => buscarTiers().catch(alertarFalha()));
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  const [edicoes, setEdicoes] = useState<Record<number, EdicaoDoTier | undefined>>({});
  const editar = (nivel: number, edicao: EdicaoDoTier) =>
    setEdicoes((antes) => ({ ...antes, [nivel]: { ...antes[nivel], ...edicao } }));
  const salvar = useAcao(
    async ({ nivel, nome }: Tier) => {
      const enviada = edicoes[nivel] ?? {};
      await salvarTier(nivel, enviada);
      consulta.mudar((tiers) => tiers.map((tier) => (tier.nivel === nivel ? { ...tier, ...enviada } : tier)));
      // What was typed since is still to be saved.
      setEdicoes((antes) => (antes[nivel] === enviada ? { ...antes, [nivel]: undefined } : antes));
      await consulta.recarregar();
      alertar('Salvo', `Tier ${nome} atualizado.`);
    },
    { porLinha: ({ nivel }) => nivel },
  );
  return (
    <Tela titulo="Tiers de Afiliado" voltar>
      <Carga carga={consulta}>
        {(tiers) => (
          <Pagina refreshControl={refreshControl}>
            {tiers.map((tier) => (
              <Cartao key={tier.nivel} titulo={tier.nome}>
                <Texto tipo="legenda">A partir de {tier.min_indicacoes_convertidas} indicações convertidas</Texto>
                {PERCENTUAIS.map(([campo, label]) => (
                  <Input
                    key={campo}
                    label={label}
                    keyboardType="decimal-pad"
                    value={edicoes[tier.nivel]?.[campo] ?? String(tier[campo] ?? '')}
                    onChangeText={(texto) => editar(tier.nivel, { [campo]: texto })}
                  />
                ))}
                {edicoes[tier.nivel] && (
                  <Button
                    title="Salvar"
                    rotulo={`Salvar ${tier.nome}`}
                    disabled={salvar.ocupada}
                    loading={salvar.ocupadaEm(tier.nivel)}
                    onPress={() => salvar.executar(tier)}
                  />
                )}
              </Cartao>
            ))}
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}
