import { Input } from '@/ui/campos/Input';
import { LinhaDeInterruptor, Marcacao } from '@/ui/campos/Marcacao';
import { Coluna, Divisa } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { PaginaNaBusca } from '../PaginaNaBusca';
import type { FormDoItem } from './campos';

const PRECO_NO_SITE = [
  ['mostrar', 'Mostrar valor', 'O cliente vê o preço'],
  ['sob_consulta', 'Sob consulta', 'Ele pede orçamento'],
] as const;

/** Where the item shows, and whether its stock is counted. */
export const Interruptores = ({ dados, mudar }: FormDoItem) => (
  <Cartao>
    <LinhaDeInterruptor
      titulo="Item ativo"
      dica={
        dados.ativo
          ? 'Ligado — aparece na busca e pode entrar em orçamentos'
          : 'Desligado — fica fora da busca; orçamentos antigos não mudam'
      }
      valor={dados.ativo}
      aoMudar={(ativo) => mudar({ ativo })}
    />
    <Divisa />
    <LinhaDeInterruptor
      titulo="Mostrar no site"
      dica={
        dados.publicar_no_site
          ? 'Ligado — qualquer pessoa com o link do seu site vê este item'
          : 'Desligado — só a sua equipe vê; não aparece no site público'
      }
      valor={dados.publicar_no_site}
      aoMudar={(publicar_no_site) => mudar({ publicar_no_site })}
    />
    {dados.publicar_no_site && (
      <Coluna role="radiogroup" gap="xs">
        <Texto tipo="rotulo">PREÇO NO SITE</Texto>
        {PRECO_NO_SITE.map(([modo, titulo, dica]) => (
          <Marcacao
            key={modo}
            unica
            titulo={titulo}
            dica={dica}
            valor={dados.preco_publico_modo === modo}
            aoMudar={() => mudar({ preco_publico_modo: modo })}
          />
        ))}
      </Coluna>
    )}
    {dados.tipo !== 'servico' && (
      <>
        <Divisa />
        <LinhaDeInterruptor
          titulo="Controlar estoque"
          dica={
            dados.controla_estoque
              ? 'Ligado — baixa sozinho quando a OS que usa este item é concluída'
              : 'Desligado — a quantidade não é acompanhada; bom para cabo, parafuso e fita'
          }
          valor={dados.controla_estoque}
          aoMudar={(controla_estoque) => mudar({ controla_estoque })}
        />
      </>
    )}
  </Cartao>
);

export const CamposDeBusca = ({ dados, campo }: FormDoItem) => (
  <PaginaNaBusca
    dados={dados}
    campo={campo}
    deQuantos="de 200 caracteres"
    titulo={dados.seo_titulo.trim() || dados.descricao.trim() || 'Título do produto'}
    caminho={`/p/${dados.seo_slug.trim() || 'produto'}`}
  >
    <Input
      {...campo('seo_canonica', 'Endereço canônico')}
      maxLength={300}
      autoCapitalize="none"
      helper="Só se o mesmo produto estiver em mais de um endereço."
    />
  </PaginaNaBusca>
);
