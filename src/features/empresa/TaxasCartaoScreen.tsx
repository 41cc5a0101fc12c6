import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Loading } from '@/ui/tela/Loading';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CamposDaMaquina, iconeDe } from './taxas/CamposDaMaquina';
import { comMaquina, type Taxas } from './taxas/tabelas';
import { lerTaxasDeReferencia, useTaxasCartao } from './taxas/useTaxasCartao';

/** A user fits the card fees to his own contract. */
export function TaxasCartaoScreen({ navigation }: PropsTela<'TaxasCartao'>) {
  const { taxas: emVigor, saveTaxas, resetTaxas, isUserCustomized, loaded } = useTaxasCartao();
  // The copy begins with the first edit: before it, the user's own tables may still arrive.
  const [copia, setCopia] = useState<Taxas>();
  const [posicao, setPosicao] = useState(0);
  const taxas = copia ?? emVigor;
  const maquina = loaded ? taxas[posicao] : undefined;

  // In the drawer the screen stays mounted after it is left.
  useFocusEffect(
    useCallback(
      () => () => {
        setCopia(undefined);
        setPosicao(0);
      },
      [],
    ),
  );

  const restaurar = useAcao(async () => {
    const referencia = (await lerTaxasDeReferencia())[posicao];
    const texto = 'Os valores voltarão para as taxas definidas pelo administrador.';
    if (referencia && (await confirmar(`Restaurar ${maquina?.nome}?`, texto, { sim: 'Restaurar', destrutivo: true })))
      setCopia(comMaquina(taxas, posicao, referencia));
  });

  const redefinir = useAcao(async () => {
    const texto = 'Suas personalizações serão descartadas e as taxas voltarão para as definidas pelo administrador.';
    if (!(await confirmar('Redefinir todas as taxas?', texto, { sim: 'Redefinir', destrutivo: true }))) return;
    await resetTaxas();
    navigation.goBack();
  });

  const salvar = useAcao(async () => {
    await saveTaxas(taxas);
    alertar('Taxas salvas!', 'Suas taxas personalizadas foram aplicadas.');
    if (navigation.isFocused()) navigation.goBack();
  });

  return (
    <Tela
      titulo="Taxas do Cartão"
      subtitulo="Personalize conforme seu contrato com a operadora"
      voltar
      acoes={isUserCustomized && <BotaoDaBarra rotulo="Redefinir tudo" cor="perigo" onPress={redefinir.executar} />}
      rodape={
        maquina && (
          <Button
            title={salvar.ocupada ? 'Salvando…' : 'Salvar minhas taxas'}
            disabled={salvar.ocupada}
            onPress={salvar.executar}
          />
        )
      }
    >
      {!loaded && <Loading fullscreen />}
      {maquina && (
        <Pagina>
          <Fileira>
            {taxas.map((outra, i) => (
              <Chip
                key={outra.nome}
                label={outra.nome}
                icone={iconeDe(outra)}
                selected={i === posicao}
                onPress={() => setPosicao(i)}
              />
            ))}
          </Fileira>
          <Aviso texto="Taxas variam por faturamento e negociação. Atualize com as taxas reais do seu contrato." />
          <Cartao>
            <Linha gap="md">
              <Avatar icone={iconeDe(maquina)} tom="marca" quadrado />
              <Coluna flex gap={0}>
                <Texto tipo="titulo">{maquina.nome}</Texto>
                <Texto tipo="legenda">
                  {taxas.length > 1 ? `${posicao + 1} de ${taxas.length} maquininhas` : 'Maquininha'}
                </Texto>
              </Coluna>
              <Link texto="Restaurar" onPress={restaurar.executar} />
            </Linha>
            <CamposDaMaquina
              key={posicao}
              maquina={maquina}
              aoMudar={(nova) => setCopia(comMaquina(taxas, posicao, nova))}
            />
          </Cartao>
        </Pagina>
      )}
    </Tela>
  );
}
