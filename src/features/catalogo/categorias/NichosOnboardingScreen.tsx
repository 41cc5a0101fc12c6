import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { getDb } from '@/core/db/conexao';
import { alertar } from '@/platform/alertas';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { Input } from '@/ui/campos/Input';
import { useAbrir } from '@/ui/navegacao/abrir';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import { areasCadastradas, salvarAreas } from './categorias';
import { buscarNichos } from './nichos';

type PropsDaArea = { label: string; icone: NomeIcone; marcada: boolean; cadastrada?: boolean; onPress: () => void };

const Area = ({ label, icone, marcada, cadastrada, onPress }: PropsDaArea) => (
  <Toque
    role="checkbox"
    aria-checked={marcada || cadastrada}
    disabled={cadastrada}
    onPress={onPress}
    style={estilos.area}
  >
    <Ico name={icone} size={20} color={marcada ? 'marca' : 'secundario'} />
    <Texto flex peso={marcada ? 'semibold' : 'regular'}>
      {label}
    </Texto>
    {cadastrada && <Badge size="sm" tom="neutro" label="Cadastrada" />}
    <Ico
      name={marcada || cadastrada ? 'checkbox-marked' : 'checkbox-blank-outline'}
      size={24}
      color={marcada ? 'marca' : 'secundario'}
    />
  </Toque>
);

function Areas({ editar }: { editar: boolean }) {
  const navegacao = useNavegacao();
  const abrir = useAbrir();
  const { dados: cadastradas } = useCarga(areasCadastradas);
  const [marcadas, setMarcadas] = useState<string[]>([]);
  /** Null while it is switched off. */
  const [outra, setOutra] = useState<string | null>(null);
  const [busca, setBusca] = useState('');
  const grupos = buscarNichos(busca);
  const novas = [...marcadas, outra?.trim() ?? ''].filter(Boolean);
  const cadastrada = (label: string) => cadastradas?.has(label.toLowerCase()) === true;
  const alternar = (label: string) =>
    setMarcadas((antes) => (antes.includes(label) ? antes.filter((uma) => uma !== label) : [...antes, label]));
  const seguir = () => abrir('EmpresaConfigMain');

  const salvar = useAcao(
    async () => {
      const bd = await getDb();
      if (novas.length === 0) {
        // Whoever comes back to this step has answered it already.
        if (!editar && (await areasCadastradas(bd)).size > 0) return seguir();
        return alertar(
          'Selecione ao menos uma área',
          'Escolha os tipos de serviço que você realiza para personalizar sua experiência.',
        );
      }
      await salvarAreas(bd, novas);
      if (editar)
        alertar('Pronto!', 'Áreas de atuação atualizadas. Elas aparecem como opções nos orçamentos e no catálogo.');
      seguir();
    },
    {
      aoFalhar(erro) {
        console.warn('Erro ao salvar nichos:', erro);
        alertar('Erro', 'Não foi possível salvar todas as áreas. Tente de novo em "Gerenciar categorias".');
        seguir();
      },
    },
  );

  return (
    <Tela
      titulo="Qual é o seu segmento?"
      subtitulo={editar ? 'Áreas de atuação da empresa' : 'Personalize o sistema para o seu tipo de serviço'}
      voltar={editar && seguir}
      acoes={
        editar && (
          <BotaoDaBarra
            icone="file-tree-outline"
            rotulo="Organizar categorias"
            onPress={() => navegacao.navigate('EmpresaConfig', { screen: 'Categorias', initial: false })}
          />
        )
      }
      rodape={
        <>
          <Texto tipo="legenda" centro anuncia>
            {novas.length === 0
              ? 'Nenhuma área nova selecionada'
              : plural(novas.length, 'área nova selecionada', 'áreas novas selecionadas')}
          </Texto>
          <Linha>
            {editar && <Button title="Cancelar" variant="secondary" onPress={seguir} style={{ flex: 1 }} />}
            <Button
              title={editar ? 'Confirmar' : 'Confirmar e continuar →'}
              loading={salvar.ocupada}
              onPress={salvar.executar}
              style={{ flex: 1 }}
            />
          </Linha>
        </>
      }
    >
      <Pagina>
        <Texto cor="secundario">
          Selecione os tipos de serviço que sua empresa realiza. Eles viram categorias e aparecem como opções nos
          orçamentos e no catálogo.
        </Texto>
        <EntradaDeBusca placeholder="Buscar área..." value={busca} onChangeText={setBusca} />
        {grupos.map(({ titulo, icone, nichos }) => {
          const escolhidas = nichos.filter(({ label }) => marcadas.includes(label) || cadastrada(label)).length;
          const contagem = escolhidas > 0 && <Texto tipo="legenda">{plural(escolhidas, 'selecionada')}</Texto>;
          return (
            <Cartao key={titulo} titulo={titulo} icone={icone} direita={contagem}>
              <Coluna gap={0}>
                {nichos.map((nicho) => (
                  <Area
                    key={nicho.label}
                    {...nicho}
                    marcada={marcadas.includes(nicho.label)}
                    cadastrada={cadastrada(nicho.label) && !marcadas.includes(nicho.label)}
                    onPress={() => alternar(nicho.label)}
                  />
                ))}
              </Coluna>
            </Cartao>
          );
        })}
        {grupos.length === 0 && (
          <Texto cor="secundario" centro>
            Nenhuma área encontrada para essa busca.
          </Texto>
        )}
        <Cartao titulo="Outros" icone="plus-circle-outline">
          <Area
            label="Minha área não está na lista"
            icone="pencil-outline"
            marcada={outra !== null}
            onPress={() => setOutra(outra === null ? '' : null)}
          />
          {outra !== null && (
            <Input
              label="Outra área"
              value={outra}
              onChangeText={setOutra}
              maxLength={60}
              autoFocus
              returnKeyType="done"
            />
          )}
        </Cartao>
      </Pagina>
    </Tela>
  );
}

/** The drawer keeps the screen, so each visit gets a fresh form. */
export const NichosOnboardingScreen = ({ route }: PropsTela<'NichosOnboarding'>) => (
  <Areas key={String(useIsFocused())} editar={route.params?.editar === true} />
);

const estilos = StyleSheet.create({
  area: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: ALVO },
});
