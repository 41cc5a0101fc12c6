import { comLargura } from '@/ui/campos/LadoALado';
import { fmt, juntar } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { Coluna, Linha, letrasGrandes } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Texto } from '@/ui/widgets/Texto';
import { CORES } from '../regras';
import { catLabel } from './categorias';
import type { Movimento } from './lancamentos';

export const Movimentos = ({ movimentos }: { movimentos: readonly Movimento[] }) =>
  movimentos.map(({ id, origem, tipo, categoria, descricao, valor, data }) => {
    const entra = tipo === 'receita';
    const cor = entra ? CORES.entrada : CORES.saida;
    return (
      <Linha key={`${origem}:${id}`} quebra={letrasGrandes()}>
        <Avatar size={32} tom={cor} letras={entra ? '💚' : '🔴'} />
        <Coluna gap={0} style={comLargura(120)}>
          <Texto peso="semibold" linhas={1}>
            {descricao}
          </Texto>
          <Texto tipo="legenda">{juntar([catLabel(tipo, categoria), diaOuTexto(data)])}</Texto>
        </Coluna>
        <Texto
          peso="bold"
          cor={cor}
          style={{ flexShrink: 0, marginLeft: 'auto' }}
        >{`${entra ? '+' : '-'} ${fmt.brl(valor ?? 0)}`}</Texto>
      </Linha>
    );
  });
