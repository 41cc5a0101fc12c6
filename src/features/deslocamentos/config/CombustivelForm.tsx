import { useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { comVirgula } from '@/core/numeros';
import { salvarConfig } from '@/negocio/operacao/acesso';
import {
  decimalCombustivel,
  lerDecimal,
  lerRotaConfig,
  type RigorRota,
  type RotaConfig,
} from '@/negocio/operacao/configuracao';
import { useCargaDaOperacao, useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import { Input } from '@/ui/campos/Input';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt } from '@/ui/textos/formatos';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { RigorRotaField } from './RigorRotaField';

type Campos = { consumo: string; preco: string; rigor: RigorRota };

const Unidade = ({ texto }: { texto: string }) => <Texto cor="secundario">{texto}</Texto>;

/** What driving costs the company, and how strictly its routes keep to arrival windows. */
export function CombustivelForm({ onSaved }: { onSaved?: (config: RotaConfig) => void }) {
  const { temAcesso, podeVerValores, veDeslocamentoDaEquipe, loading } = useModuloAccess();
  const comRigor = Boolean(useModoOperacao().suporte?.rigor_rota);
  const carga = useCargaDaOperacao(lerRotaConfig);
  const config = carga.dados;
  const podeEditar =
    (temAcesso('os') || temAcesso('agenda')) && podeVerValores && (veDeslocamentoDaEquipe || temAcesso('os_gerenciar'));

  // Until something is typed, the fields follow what is stored.
  const [digitados, setDigitados] = useState<Campos>();
  const [erro, setErro] = useState('');
  const campos = digitados ?? {
    consumo: comVirgula(config?.km_por_litro),
    preco: comVirgula(config?.preco_combustivel),
    rigor: config?.rigor_janela ?? 'flexivel',
  };

  const salvar = useAcao(
    async () => {
      setErro('');
      await salvarConfig('rota_config', {
        km_por_litro: decimalCombustivel(campos.consumo, 1, 50),
        preco_combustivel: decimalCombustivel(campos.preco, 0.5, 50),
        ...(comRigor && { rigor_janela: campos.rigor }),
      });
      const salva = await lerRotaConfig(await getDb());
      carga.mudar(() => salva);
      setDigitados(undefined);
      onSaved?.(salva);
    },
    { aoFalhar: (falha) => setErro((falha instanceof Error && falha.message) || 'Não foi possível salvar.') },
  );

  const editavel = podeEditar && !salvar.ocupada;
  const consumo = lerDecimal(campos.consumo);
  const preco = lerDecimal(campos.preco);
  const entrada = (campo: 'consumo' | 'preco') => ({
    value: campos[campo],
    onChangeText: (texto: string) => setDigitados({ ...campos, [campo]: texto }),
    keyboardType: 'decimal-pad' as const,
    editable: editavel,
  });
  return (
    <Coluna gap="md">
      <Texto role="heading" tipo="titulo">
        Quanto custa rodar
      </Texto>
      {!podeVerValores && <Texto>Seu acesso não permite consultar os valores desta configuração.</Texto>}
      {podeVerValores && !loading && (
        <>
          <Input
            label="Consumo do veículo"
            aria-label="Consumo do veículo em quilômetros por litro"
            rightIcon={<Unidade texto="km/L" />}
            helper={config?.padrao.km_por_litro ? 'Valor padrão; ajuste para seu veículo.' : undefined}
            {...entrada('consumo')}
          />
          <Input
            label="Preço do combustível"
            aria-label="Preço do litro do combustível em reais"
            leftIcon={<Unidade texto="R$" />}
            rightIcon={<Unidade texto="o litro" />}
            helper={config?.padrao.preco_combustivel ? 'Preço padrão; informe o preço que você paga.' : undefined}
            {...entrada('preco')}
          />
          {consumo > 0 && preco > 0 && (
            <Aviso
              tom="marca"
              icone="gas-station-outline"
              texto={`Com esses valores, cada 10 km custam ${fmt.brl((10 / consumo) * preco)}.`}
            />
          )}
          <RigorRotaField
            value={campos.rigor}
            onChange={(rigor) => setDigitados({ ...campos, rigor })}
            disabled={!editavel || !comRigor}
          />
          {!comRigor && (
            <Texto tipo="legenda">
              O rigor padrão depende da atualização do servidor. Na prévia você pode escolher uma regra só para aquele
              cálculo.
            </Texto>
          )}
          {erro ? <Aviso tom="perigo" texto={erro} /> : null}
          {podeEditar ? (
            <Button title="Salvar ajustes" onPress={salvar.executar} loading={salvar.ocupada} />
          ) : (
            <Texto cor="secundario">A edição exige permissão de gestão de OS.</Texto>
          )}
          {config?._dirty ? <Aviso texto="Alteração salva no aparelho, aguardando confirmação." /> : null}
        </>
      )}
      <Texto tipo="legenda">O custo considera só o combustível. Distância e trânsito são estimativas.</Texto>
    </Coluna>
  );
}
