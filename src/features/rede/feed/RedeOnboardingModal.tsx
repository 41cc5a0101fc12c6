import { useFocusEffect, useIsFocused } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Folha } from '@/ui/folhas/Folha';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Chip, GrupoDeChips } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { Atalho } from '../perfil/pecas';
import { PessoaItem } from '../pessoas/PessoaItem';
import type { Relacao } from '../pessoas/pessoas';
import { type BoasVindas, buscarBoasVindas, concluirBoasVindas, localizarRegiao, MAXIMO_DE_AREAS } from './boasVindas';

/** Welcomes the user over the feed, for as long as the service suggests it. */
export function RedeOnboardingModal() {
  const abrir = useAbrir();
  // It waits, with what was chosen, behind a profile that is opened from it.
  const emFoco = useIsFocused();
  const [dados, setDados] = useState<BoasVindas>();
  const [erro, setErro] = useState('');
  const mudar = (mudanca: Partial<BoasVindas>) => setDados((antes) => antes && { ...antes, ...mudanca });

  // The rows go with the sheet while it waits, and must come back as they were.
  const lembrar = (userId: number, status: Relacao) =>
    setDados(
      (antes) =>
        antes && {
          ...antes,
          sugestoes: antes.sugestoes?.map((pessoa) => (pessoa.user_id === userId ? { ...pessoa, status } : pessoa)),
        },
    );

  useFocusEffect(
    useCallback(() => {
      let vale = true;
      buscarBoasVindas().then(
        (resposta) => vale && resposta.sugerir && setDados((antes) => antes ?? resposta),
        () => undefined, // the next focus asks again
      );
      return () => {
        vale = false;
      };
    }, []),
  );

  const usarLocalizacao = useAcao(async () => {
    setErro('');
    const regiao = await localizarRegiao();
    if (typeof regiao === 'string') setErro(regiao);
    else mudar(regiao);
  });
  const concluir = useAcao(async (editarPerfil: boolean) => {
    // What did not arrive is asked for again at a later visit.
    if (dados) await concluirBoasVindas(dados).catch(() => undefined);
    setDados(undefined);
    if (editarPerfil) abrir('PerfilEditar');
  });

  if (!dados) return null;
  const { cidade, estado, opcoes = [], sugestoes = [] } = dados;
  const areas = dados.especialidades ?? [];
  const alternar = (id: string | number) =>
    mudar({
      especialidades: areas.includes(id)
        ? areas.filter((area) => area !== id)
        : [...areas, id].slice(0, MAXIMO_DE_AREAS),
    });
  const fechar = () => concluir.executar(false);
  const regiao = cidade
    ? `Sua região: ${juntar([cidade, estado], ' - ')}`
    : 'Guardamos só a cidade e o estado, nunca a posição exata.';
  return (
    <Folha
      visible={emFoco}
      veuFecha={false}
      onClose={fechar}
      titulo={`Bem-vindo ao BrovelaBook, ${primeiroNome(dados.nome)}`}
    >
      <ScrollView contentContainerStyle={estilos.corpo}>
        <Texto cor="secundario">Use a sua localização para encontrarmos pessoas do seu ramo perto de você.</Texto>
        {!dados.foto_url && (
          <Atalho icone="camera-outline" texto="Adicionar foto de perfil" onPress={() => concluir.executar(true)} />
        )}
        <Coluna>
          <Texto tipo="rotulo">Onde você está</Texto>
          <Button
            variant="secondary"
            icone="crosshairs-gps"
            title={cidade ? 'Atualizar minha localização' : 'Usar minha localização'}
            loading={usarLocalizacao.ocupada}
            onPress={usarLocalizacao.executar}
          />
          <Texto tipo="legenda" cor={erro ? 'perigo' : undefined} anuncia>
            {erro || regiao}
          </Texto>
        </Coluna>
        <GrupoDeChips rotulo="Em que áreas você trabalha">
          {opcoes.map(({ id, rotulo }) => (
            <Chip key={id} role="checkbox" label={rotulo} selected={areas.includes(id)} onPress={() => alternar(id)} />
          ))}
        </GrupoDeChips>
        {sugestoes.length > 0 && (
          <Coluna gap={2}>
            <Texto tipo="rotulo">Comece seguindo</Texto>
            {sugestoes.slice(0, 5).map((pessoa) => (
              <PessoaItem
                key={pessoa.user_id}
                pessoa={pessoa}
                aoSeguir={(status) => lembrar(pessoa.user_id, status)}
                compacto
              />
            ))}
          </Coluna>
        )}
      </ScrollView>
      <Linha style={estilos.rodape}>
        <Button
          title="Agora não"
          variant="secondary"
          disabled={concluir.ocupada}
          onPress={fechar}
          style={estilos.botao}
        />
        <Button title="Concluir" loading={concluir.ocupada} onPress={fechar} style={estilos.botao} />
      </Linha>
    </Folha>
  );
}

const estilos = StyleSheet.create({
  corpo: { gap: spacing.lg },
  rodape: { paddingTop: spacing.md },
  botao: { flex: 1 },
});
