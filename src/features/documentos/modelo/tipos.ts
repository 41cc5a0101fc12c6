import type { CamposDoTotal, ItemDoTotal } from '@/negocio/orcamentos/totais';

// What documents read of each record. Any field may be missing.

type Textos<Campos extends string> = Partial<Record<Campos, string | null>>;
type Numeros<Campos extends string> = Partial<Record<Campos, number | null>>;

export type Orcamento = CamposDoTotal &
  Numeros<'subtotal' | 'total' | 'validade_dias' | 'desconto_somente_avista'> &
  Textos<
    | 'numero'
    | 'status'
    | 'referencia'
    | 'data_emissao'
    | 'criado_em'
    | 'validade'
    | 'prazo_execucao'
    | 'meios_pagamento'
    | 'garantia'
    | 'observacoes'
    | 'anotacoes'
    | 'escopo_inclui'
    | 'escopo_nao_inclui'
    | 'clausulas'
    | 'taxa_descricao'
    | 'tipo_servico'
    | 'cliente_nome'
    | `cliente_${'nome' | 'doc' | 'telefone' | 'email' | 'endereco' | 'bairro' | 'cidade' | 'estado'}_snapshot`
    | `atend_${'cep' | 'rua' | 'numero' | 'complemento' | 'bairro' | 'cidade' | 'estado'}`
    | `manut_equip_${'tipo' | 'marca' | 'modelo' | 'serie' | 'estado'}`
    | `manut_${'tipo' | 'urgencia' | 'defeito' | 'laudo' | 'relatorio'}`
  >;

export type Item = ItemDoTotal &
  Textos<'descricao' | 'unidade' | 'detalhes' | 'duracao_estimada'> &
  Numeros<'quantidade' | 'preco_unit' | 'total'>;
export type Cliente = Textos<
  | 'nome'
  | 'cpf_cnpj'
  | 'email'
  | 'telefone'
  | 'celular'
  | 'endereco'
  | 'numero'
  | 'complemento'
  | 'bairro'
  | 'cidade'
  | 'estado'
>;
export type Empresa = Textos<
  | 'nome'
  | 'slogan'
  | 'cnpj'
  | 'email'
  | 'telefone'
  | 'endereco'
  | 'logo_url'
  | 'instagram'
  | 'facebook'
  | 'youtube'
  | `assinatura_${'nome' | 'cargo' | 'imagem_url'}`
>;
export type Condicao = Textos<'titulo' | 'descricao' | 'notas'>;
export type Foto = Textos<'uri' | 'uri_local' | 'titulo' | 'data_foto' | 'descricao'>;
export type Aprovacao = Textos<'nome_completo' | 'assinatura_img' | 'data'>;
export type Conta = Textos<
  'apelido' | 'banco_codigo' | 'banco_nome' | 'agencia' | 'conta' | 'tipo_conta' | 'doc_titular' | 'chave_pix'
>;

export type Equipamento = Textos<'icone' | 'nome'> & { nums?: readonly (number | string)[] };
export type Cabo = Textos<'cor' | 'nome'> & { dash?: readonly number[] | null };
export type Projeto = Textos<'nome' | 'snapshotDataUri'> & {
  legendaEquip?: readonly Equipamento[];
  legendaCabos?: readonly Cabo[];
};
