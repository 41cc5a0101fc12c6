import { useState } from 'react';
import { View } from 'react-native';
import type { Banco } from '@/core/db/banco';
import { deFolga, type Folga, lerFolgas, lerTecnicos } from '@/negocio/agenda/ocupacao';
import { Folha } from '@/ui/folhas/Folha';
import { Carga } from '@/ui/tela/Carga';
import { Pagina } from '@/ui/tela/Pagina';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import { useTheme } from '@/ui/tema/tema';
import { useSoraFont } from '@/ui/tema/useSoraFont';
import { juntar, plural } from '@/ui/textos/formatos';
import { iniciais, primeiroNome } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { Miolo } from '../campos/Miolo';
import { EquipeEditor, type PedidoDeEdicao } from './EquipeEditor';
import {
  blocosDaEquipe,
  carregarEquipes,
  type Equipe,
  LARANJA,
  nomesDaEquipe,
  type Ocupacao,
  ocupacaoDoDia,
  type Pessoa,
  resumoHoje,
  textoDasFolgas,
} from './equipes';
import { ReguaDia } from './ReguaDia';

async function ler(bd: Banco, hoje: string) {
  const equipes = await carregarEquipes(bd);
  const tecnicos = await lerTecnicos(bd);
  const sozinhos = tecnicos.filter(({ equipe_id }) => !equipes.some(({ id }) => id === equipe_id));
  const folgas = (await lerFolgas(bd, hoje))(hoje);
  return { equipes, tecnicos, sozinhos, folgas, ocupacao: await ocupacaoDoDia(bd, hoje) };
}

function resumo(equipes: number, sozinhos: readonly Pessoa[]) {
  if (equipes === 0) return 'Monte duplas ou grupos que saem juntos. A visita marcada com a equipe já leva todos.';
  const [um, outro] = sozinhos;
  const fora = outro
    ? ` ${sozinhos.length} pessoas atendem sozinhas.`
    : um && ` ${primeiroNome(um.nome)} atende sozinho.`;
  return `${plural(equipes, 'equipe')} no time.${fora ?? ''}`;
}

/** The teams with their day, and those who work alone. */
export function EquipesAba({ modo }: { modo: string | undefined }) {
  const { fSora700 } = useSoraFont();
  const hoje = useHoje();
  const carga = useCarga((bd) => ler(bd, hoje), { filtros: [hoje] });
  const [editor, setEditor] = useState<PedidoDeEdicao>();
  const [semEquipe, setSemEquipe] = useState<Pessoa>();
  const editar = (pedido: PedidoDeEdicao) => {
    setSemEquipe(undefined);
    setEditor(pedido);
  };
  const salvo = () => {
    setEditor(undefined);
    return carga.recarregar();
  };
  return (
    <Carga carga={carga}>
      {({ equipes, tecnicos, sozinhos, folgas, ocupacao }) => (
        <Pagina>
          <Coluna gap={2}>
            <Texto tipo="titulo" role="heading" style={{ fontFamily: fSora700 }}>
              Equipes
            </Texto>
            <Texto cor="secundario">{resumo(equipes.length, sozinhos)}</Texto>
          </Coluna>
          {modo !== 'independente' && (
            <Aviso texto="Equipes valem quando cada técnico ou equipe faz atendimentos diferentes. Escolha esse modo na Configuração da agenda." />
          )}
          {equipes.map((equipe) => (
            <CartaoDaEquipe
              key={equipe.id}
              equipe={equipe}
              folgas={folgas}
              ocupacao={ocupacao}
              onPress={() => editar({ equipe })}
            />
          ))}
          {sozinhos.length > 0 && (
            <Cartao titulo="Atende sozinho" cor={LARANJA}>
              <Texto tipo="legenda">Quem não está em uma equipe recebe visitas individuais.</Texto>
              {sozinhos.map((pessoa) => {
                const visitas = ocupacao[pessoa.id]?.length;
                return (
                  <Linha key={pessoa.id}>
                    <Avatar letras={iniciais(pessoa.nome)} bg={LARANJA} size={30} />
                    <Coluna flex gap={0}>
                      <Texto peso="semibold">{pessoa.nome}</Texto>
                      <Texto tipo="legenda">
                        {juntar([
                          deFolga(folgas, pessoa.id) && 'De folga',
                          visitas ? `${plural(visitas, 'visita')} hoje` : 'Sem visitas hoje',
                        ])}
                      </Texto>
                    </Coluna>
                    <Link
                      texto="Pôr em equipe"
                      onPress={() => (equipes.length > 0 ? setSemEquipe(pessoa) : editar({ incluir: pessoa.id }))}
                    />
                  </Linha>
                );
              })}
            </Cartao>
          )}
          <Button title="Nova equipe" icone="plus" onPress={() => editar({})} />
          {semEquipe && (
            <Folha
              visible
              titulo={`Pôr ${primeiroNome(semEquipe.nome)} em qual equipe?`}
              onClose={() => setSemEquipe(undefined)}
            >
              <Miolo>
                {equipes.map((equipe) => (
                  <Link
                    key={equipe.id}
                    texto={equipe.nome}
                    icone="circle"
                    cor={equipe.cor}
                    onPress={() => editar({ equipe, incluir: semEquipe.id })}
                  />
                ))}
                <Link texto="Nova equipe" icone="plus" onPress={() => editar({ incluir: semEquipe.id })} />
              </Miolo>
            </Folha>
          )}
          {editor && (
            <EquipeEditor
              {...editor}
              equipes={equipes}
              tecnicos={tecnicos}
              onClose={() => setEditor(undefined)}
              onSalvo={salvo}
            />
          )}
        </Pagina>
      )}
    </Carga>
  );
}

type DoCartao = { equipe: Equipe; folgas: readonly Folga[]; ocupacao: Ocupacao; onPress: () => void };

function CartaoDaEquipe({ equipe, folgas, ocupacao, onPress }: DoCartao) {
  const { bgCard } = useTheme();
  const { fSora700 } = useSoraFont();
  const { nome, cor, membros } = equipe;
  const blocos = blocosDaEquipe(equipe, ocupacao);
  const alguemTrabalha = membros.length === 0 || membros.some(({ id }) => !deFolga(folgas, id));
  const agora = new Date();
  return (
    <Cartao faixa={cor} rotulo={`${nome}: ${nomesDaEquipe(equipe)}. Editar`} onPress={onPress}>
      <Linha>
        <Coluna flex gap={0}>
          <Texto tipo="destaque" linhas={1} style={{ fontFamily: fSora700 }}>
            {nome}
          </Texto>
          <Texto tipo="legenda">{nomesDaEquipe(equipe) || 'Sem integrantes'}</Texto>
        </Coluna>
        <Linha gap={0}>
          {membros.slice(0, 3).map((membro) => (
            <View key={membro.id} style={{ marginLeft: -8, borderWidth: 2, borderColor: bgCard, borderRadius: 16 }}>
              <Avatar letras={iniciais(membro.nome)} bg={cor} size={28} />
            </View>
          ))}
        </Linha>
      </Linha>
      <ReguaDia blocos={blocos} cor={cor} agora={agora.getHours() * 60 + agora.getMinutes()} />
      <Texto>{juntar([textoDasFolgas(equipe, folgas), alguemTrabalha && resumoHoje(blocos)], ' ')}</Texto>
    </Cartao>
  );
}
