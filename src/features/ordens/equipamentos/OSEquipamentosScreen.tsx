import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import type { EquipamentoDaOs } from '@/negocio/ordens/registros';
import { Input } from '@/ui/campos/Input';
import { useFormulario } from '@/ui/campos/useFormulario';
import { confirmar } from '@/ui/folhas/confirmar';
import { Folha } from '@/ui/folhas/Folha';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Fab } from '@/ui/tela/Fab';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { fecharComPergunta } from '@/ui/tela/useSairSemSalvar';
import { spacing } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { CorpoDaFolha } from '../CorpoDaFolha';
import { removerFilho } from '../linhas';
import { ComOrdem, falhaAoSalvar, useGravar, useOrdem } from '../useOrdem';
import { abrirEquipamento, lerTiposRecentes, listarEquipamentos, salvarEquipamento } from './equipamentos';
import { rotuloTipoEquipamento } from './tipos';

type Props = {
  osId: number;
  de: Partial<EquipamentoDaOs>;
  sugestoes: string[];
  aoFechar: () => void;
  aoSalvar: () => Promise<void>;
};

function FolhaDoEquipamento({ osId, de, sugestoes, aoFechar, aoSalvar }: Props) {
  const { dados, alterado, mudar, campo } = useFormulario(() => abrirEquipamento(de));
  const salvar = useAcao(
    async () => {
      await salvarEquipamento(await getDb(), osId, dados, de);
      aoFechar();
      await aoSalvar();
    },
    { mensagem: falhaAoSalvar },
  );
  return (
    <Folha
      visible
      veuFecha={false}
      titulo={de.id ? 'Editar equipamento' : 'Novo equipamento'}
      onClose={fecharComPergunta(alterado, aoFechar)}
    >
      <CorpoDaFolha>
        <Input {...campo('tipo', 'Tipo')} />
        {sugestoes.length > 0 && (
          <Fileira>
            {sugestoes.map((tipo) => (
              <Chip
                key={tipo}
                label={tipo}
                selected={tipo.toLowerCase() === dados.tipo.trim().toLowerCase()}
                onPress={() => mudar({ tipo })}
              />
            ))}
          </Fileira>
        )}
        <Input {...campo('marca', 'Marca')} />
        <Input {...campo('modelo', 'Modelo')} />
        <Input {...campo('numero_serie', 'Número de série')} autoCorrect={false} />
        <Input {...campo('local_instalacao', 'Local de instalação')} />
        <Input {...campo('garantia_meses', 'Garantia (meses)')} keyboardType="number-pad" />
        <Input {...campo('obs', 'Observações')} multiline numberOfLines={2} />
      </CorpoDaFolha>
      <Linha>
        <Button title="Cancelar" variant="secondary" onPress={aoFechar} style={{ flex: 1 }} />
        <Button title="Salvar" loading={salvar.ocupada} onPress={salvar.executar} style={{ flex: 1 }} />
      </Linha>
    </Folha>
  );
}

export function OSEquipamentosScreen({ route }: PropsTela<'OSEquipamentos'>) {
  const carga = useOrdem(route.params.id, async (bd, { id }) => ({
    equipamentos: (await listarEquipamentos(bd, id)).reverse(),
    sugestoes: await lerTiposRecentes(bd),
  }));
  const gravar = useGravar(carga.recarregar);
  const [aberto, setAberto] = useState<Partial<EquipamentoDaOs>>();
  const novo = () => setAberto({});

  const excluir = ({ id, tipo, modelo }: EquipamentoDaOs) =>
    gravar(id, async (bd) => {
      const pergunta = `Excluir "${juntar([rotuloTipoEquipamento(tipo), modelo], ' ')}"?`;
      if (await confirmar('Excluir equipamento', pergunta, { sim: 'Excluir', destrutivo: true }))
        await removerFilho(bd, 'os_equipamentos', id);
    });

  return (
    <Tela
      titulo="Equipamentos"
      voltar
      acoes={carga.dados && <BotaoDaBarra icone="plus" rotulo="Novo equipamento" onPress={novo} />}
      flutuante={carga.dados?.equipamentos.length ? <Fab rotulo="Adicionar equipamento" onPress={novo} /> : null}
    >
      <ComOrdem carga={carga}>
        {({ os, equipamentos, sugestoes }) => (
          <>
            <Pagina contentContainerStyle={{ flexGrow: 1, paddingBottom: spacing['5xl'] }}>
              {equipamentos.map((peca) => {
                const nome = juntar([juntar([rotuloTipoEquipamento(peca.tipo), peca.marca]), peca.modelo], ' ');
                return (
                  <Cartao key={peca.id}>
                    <Linha>
                      <Toque onPress={() => setAberto(peca)} style={{ flex: 1 }}>
                        <Coluna gap={2}>
                          <Texto tipo="destaque">{nome}</Texto>
                          {peca.numero_serie ? <Texto cor="secundario">S/N: {peca.numero_serie}</Texto> : null}
                          {peca.local_instalacao ? <Texto cor="secundario">{peca.local_instalacao}</Texto> : null}
                          {peca.garantia_meses ? (
                            <Texto cor="sucesso">Garantia: {peca.garantia_meses} meses</Texto>
                          ) : null}
                        </Coluna>
                      </Toque>
                      <BotaoDeIcone
                        icone="trash-can-outline"
                        cor="perigo"
                        rotulo={`Excluir ${nome}`}
                        onPress={() => excluir(peca)}
                      />
                    </Linha>
                  </Cartao>
                );
              })}
              {equipamentos.length === 0 && (
                <EmptyState
                  iconName="devices"
                  title="Nenhum equipamento cadastrado"
                  actionLabel="+ Adicionar primeiro equipamento"
                  onAction={novo}
                />
              )}
            </Pagina>
            {aberto && (
              <FolhaDoEquipamento
                osId={os.id}
                de={aberto}
                sugestoes={sugestoes}
                aoFechar={() => setAberto(undefined)}
                aoSalvar={carga.recarregar}
              />
            )}
          </>
        )}
      </ComOrdem>
    </Tela>
  );
}
