import { useState } from 'react';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { alertarFalha } from '../consultas';
import { COR } from '../cores';
import { Lista } from '../Lista';
import { buscarFila, chaveDoItem, type Decisao, decidir, type ItemDeModeracao, TIPOS } from './moderacao';

const ABAS = [
  { key: 'ocultos', label: 'Ocultos', dica: 'Ocultados automaticamente após 3 denúncias. Restaure o que foi engano.' },
  { key: 'observacao', label: 'Em observação', dica: 'Têm denúncias, mas ainda aparecem. Oculte se for abusivo.' },
  { key: 'perfis', label: 'Perfis', dica: 'Perfis denunciados por outros usuários.' },
];

const PERGUNTAS: Record<Decisao, [titulo: string, texto: string]> = {
  ocultar: ['Ocultar', 'O conteúdo some do BrovelaBook para todos. O autor não é avisado.'],
  restaurar: ['Restaurar', 'O conteúdo volta a aparecer no BrovelaBook e as denúncias são zeradas.'],
  dispensar: ['Dispensar denúncias', 'As denúncias são apagadas e nada muda no perfil.'],
};

const VARIANTES = { ocultar: 'danger', restaurar: 'primary', dispensar: 'outline' } as const;

function botoesDe({ tipo, oculto }: ItemDeModeracao): [Decisao, string][] {
  if (tipo === 'perfil') return [['dispensar', 'Dispensar denúncias']];
  if (oculto) return [['restaurar', 'Restaurar']];
  return [
    ['dispensar', 'Dispensar'],
    ['ocultar', 'Ocultar'],
  ];
}

export function ModeracaoRedeScreen({ navigation }: PropsTela<'DevModeracao'>) {
  const [aba, setAba] = useState('ocultos');
  const fila = useConsulta(() => buscarFila(aba).catch(alertarFalha('Moderação')), { assunto: [aba] });
  const acao = useAcao(
    async (item: ItemDeModeracao, decisao: Decisao) => {
      if (!(await confirmar(...PERGUNTAS[decisao], { sim: 'Confirmar', destrutivo: decisao === 'ocultar' }))) return;
      await decidir(item, decisao);
      fila.mudar((itens) => itens.filter((outro) => chaveDoItem(outro) !== chaveDoItem(item)));
    },
    { titulo: 'Moderação', porLinha: (item, _) => chaveDoItem(item) },
  );
  const abrirAutor = ({ tipo, id, autor_id }: ItemDeModeracao) => {
    const userId = tipo === 'perfil' ? id : autor_id;
    if (userId) navigation.navigate('Feed', { screen: 'PerfilUsuario', params: { userId }, initial: false });
  };

  return (
    <Tela titulo="Moderação do BrovelaBook" voltar>
      <Abas opcoes={ABAS} valor={aba} aoMudar={setAba} justas />
      <Lista
        consulta={fila}
        itens={fila.dados}
        chave={chaveDoItem}
        cabecalho={<Texto tipo="legenda">{ABAS.find(({ key }) => key === aba)?.dica}</Texto>}
        vazio={{ icon: 'shield-check-outline', title: 'Nada para revisar aqui.' }}
      >
        {(item) => (
          <Cartao>
            <Linha quebra>
              <Badge tom="marca" label={TIPOS[item.tipo]} />
              <Texto tipo="legenda" peso="bold" cor="perigo">
                {plural(item.denuncias, 'denúncia')}
              </Texto>
              {item.revisao_pedida_em ? (
                <Linha accessible aria-label="O autor pediu revisão">
                  <Badge tom={COR.laranja} label="PEDIU REVISÃO" />
                </Linha>
              ) : null}
            </Linha>
            <Toque onPress={() => abrirAutor(item)}>
              <Texto tipo="destaque">{item.autor}</Texto>
            </Toque>
            {item.resumo ? <Texto linhas={4}>{item.resumo}</Texto> : null}
            {item.motivos.length > 0 && <Texto tipo="legenda">Motivos: {item.motivos.join(', ')}</Texto>}
            <Linha style={{ justifyContent: 'flex-end' }}>
              {botoesDe(item).map(([decisao, title]) => (
                <Button
                  key={decisao}
                  size="sm"
                  title={title}
                  variant={VARIANTES[decisao]}
                  disabled={acao.ocupadaEm(chaveDoItem(item))}
                  onPress={() => acao.executar(item, decisao)}
                />
              ))}
            </Linha>
          </Cartao>
        )}
      </Lista>
    </Tela>
  );
}
