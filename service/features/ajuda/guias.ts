/**
 * Holds the texts of the help guides as plain data, in the order in which they are to appear. The
 * demo seeding walks through the list once and turns each guide into a stored article: a picture
 * of the step names, a numbered heading and a paragraph for each step, then the optional warning
 * and question, and the button last. The texts pass into the blocks unchanged, with their double
 * asterisks around the names of screens and buttons. The step names are also drawn in the picture
 * as they stand, so they carry no such marks.
 */
type Guia = {
  /**
   * Goes into the article as it is, without a check against a list, so a misspelt value would
   * compile and give the guide a collection of its own. The guides below use tutoriais, vendas,
   * campo and gestao.
   */
  colecao: string;
  /**
   * The article's slug is made from this title, and the slug also names the picture's file.
   * Rewording a title therefore changes both, and two guides whose titles give the same slug would
   * claim the same path for their pictures.
   */
  titulo: string;
  /**
   * Stored beside the blocks, not among them: it appears neither in the article's body nor in its
   * picture, so nothing the reader needs for a step should stand only here.
   */
  resumo: string;
  /** Each step's short name, which the guide's picture shows too, and its text. */
  passos: [titulo: string, texto: string][];
  /**
   * Becomes a single block of the tone alerta after the last step. A guide without it gets no such
   * block, so leave the field out instead of filling it with a placeholder.
   */
  aviso?: string;
  /**
   * The question becomes the heading of a section and the answer its one paragraph. There is room
   * for one pair for each guide; a second question would need another shape here and a loop in the
   * seeding.
   */
  duvida?: [pergunta: string, resposta: string];
  /**
   * Required, because the seeding reads both values without a check. The first is the label; the
   * second is stored as destino_valor with the destination type tela, so it has to be the name of
   * a screen, such as orcamentos, and not a web address.
   */
  botao: [texto: string, tela: string];
};

/**
 * The position in this list is stored as the article's ordem and also decides its sample reads and
 * its date. The guide about the PDF is at index 4, so it gets 36 reads and a date of -7; the one
 * about PIX, at index 5, gets none and -8. Inserting a guide in the middle shifts these values for
 * all that follow. Guides of one collection stand together, and each has exactly three steps,
 * which the picture's layout and its caption count on.
 */
export const GUIAS: Guia[] = [
  {
    colecao: 'tutoriais',
    titulo: 'Como trabalhar sem internet',
    resumo: 'No telhado ou no subsolo, nada do que você digita se perde.',
    passos: [
      [
        'Sincronize',
        'Antes de sair, abra o **Início** e puxe a tela para baixo. Clientes, catálogo e ordens ficam no celular.',
      ],
      ['Trabalhe', 'Cadastre, orce, fotografe e colha assinaturas como sempre. Tudo é salvo no aparelho na hora.'],
      ['Volte ao sinal', 'O envio é automático. O que ainda não foi enviado aparece nas **alterações pendentes**.'],
    ],
    aviso: 'Não saia da conta enquanto houver alterações pendentes: elas só existem no seu celular.',
    duvida: [
      'E se duas pessoas mudarem o mesmo cadastro?',
      'Campos diferentes se juntam sozinhos. No mesmo campo, o aplicativo pergunta qual valor fica.',
    ],
    botao: ['Ir para o início', 'inicio'],
  },
  {
    colecao: 'tutoriais',
    titulo: 'Como deixar os documentos com a sua marca',
    resumo: 'Logo, contatos e assinatura aparecem em todo orçamento e recibo.',
    passos: [
      ['Dados', 'No menu, abra **Dados da empresa** e confira nome, documento, endereço e telefone.'],
      ['Logo', 'Escolha a imagem da galeria. Um fundo branco ou transparente fica melhor no papel.'],
      ['Assinatura', 'Assine com o dedo uma única vez. Ela passa a sair nos documentos.'],
    ],
    botao: ['Abrir os dados da empresa', 'empresa'],
  },
  {
    colecao: 'tutoriais',
    titulo: 'Como cadastrar clientes',
    resumo: 'Digite um cliente em segundos, ou traga da agenda do celular.',
    passos: [
      ['Adicione', 'Em **Clientes**, toque em **+** e escolha entre digitar ou importar dos contatos.'],
      ['Complete', 'Só o nome é obrigatório. Com o CEP, o endereço se preenche sozinho.'],
      ['Acompanhe', 'A ficha reúne orçamentos, ordens, recibos e equipamentos do cliente.'],
    ],
    botao: ['Abrir os clientes', 'clientes'],
  },
  {
    colecao: 'vendas',
    titulo: 'Como criar um orçamento',
    resumo: 'Cliente, itens e condições de pagamento, com o total sempre à vista.',
    passos: [
      ['Cliente', 'Toque no **+** da barra de baixo, em **Novo orçamento**, e escolha o cliente.'],
      ['Itens', 'Busque produtos e serviços do catálogo, ou use um kit para incluir vários de uma vez.'],
      ['Condições', 'Defina desconto, validade e formas de pagamento, e salve.'],
    ],
    duvida: [
      'Posso oferecer mais de uma opção?',
      'Pode. Crie versões do orçamento, e o cliente escolhe uma delas ao aprovar.',
    ],
    botao: ['Abrir os orçamentos', 'orcamentos'],
  },
  {
    colecao: 'vendas',
    titulo: 'Como enviar o PDF do orçamento',
    resumo: 'O documento é feito no celular e segue pelo WhatsApp em um minuto.',
    passos: [
      ['Abra', 'Em **Orçamentos**, toque no orçamento e depois em **PDF**.'],
      ['Confira', 'Veja a prévia: itens, total e condições de pagamento.'],
      ['Compartilhe', 'Gere o arquivo e escolha o WhatsApp, o e-mail ou outro aplicativo.'],
    ],
    aviso: 'O PDF funciona sem internet. O link de aprovação só existe depois que o orçamento é sincronizado.',
    botao: ['Abrir os orçamentos', 'orcamentos'],
  },
  {
    colecao: 'vendas',
    titulo: 'Como receber por PIX',
    resumo: 'A chave e o QR Code saem no orçamento, e o cliente paga na hora.',
    passos: [
      [
        'Conta',
        'No orçamento, abra **Condições comerciais** e **PIX/Conta**. Em **+ Gerenciar / Adicionar contas**, cadastre a sua chave.',
      ],
      ['Escolha', 'De volta ao orçamento, toque em **Selecionar conta bancária / PIX** e salve.'],
      ['Envie', 'O PDF e o link do orçamento mostram a chave e o código para o cliente pagar.'],
    ],
    botao: ['Abrir os orçamentos', 'orcamentos'],
  },
  {
    colecao: 'vendas',
    titulo: 'Como montar o catálogo e os kits',
    resumo: 'Preço certo em todo orçamento, sem digitar tudo de novo.',
    passos: [
      ['Itens', 'Em **Produtos/Serviços**, cadastre nome, unidade e preço. Com custo e margem, o preço é calculado.'],
      ['Estoque', 'Ligue o controle de estoque nos produtos que você guarda.'],
      ['Kits', 'Junte em um kit o que sempre vai junto. Ele entra no orçamento com os preços do dia.'],
    ],
    botao: ['Abrir o catálogo', 'catalogo'],
  },
  {
    colecao: 'vendas',
    titulo: 'Como saber quem precisa de um retorno',
    resumo: 'O funil mostra os orçamentos que estão esfriando.',
    passos: [
      ['Veja', 'O **Pipeline CRM** lista quem está há três dias ou mais sem contato.'],
      ['Chame', 'Toque em **Chamar**: o WhatsApp abre com a mensagem pronta.'],
      ['Registre', 'Anote a conversa no orçamento, e o cliente sai da lista.'],
    ],
    botao: ['Abrir o funil', 'pipeline'],
  },
  {
    colecao: 'campo',
    titulo: 'Como marcar uma visita',
    resumo: 'Encontre um horário livre com o cliente ainda no telefone.',
    passos: [
      ['Dia', 'Abra a **Agenda** e veja em que dia ainda há espaço.'],
      ['Horário', 'Escolha a ordem de serviço ou crie um compromisso, com hora e duração.'],
      ['Técnico', 'Diga quem vai. Se o horário bater com outro, o aplicativo avisa.'],
    ],
    botao: ['Abrir a agenda', 'agenda'],
  },
  {
    colecao: 'campo',
    titulo: 'Como executar uma ordem de serviço',
    resumo: 'Da saída à assinatura do cliente, tudo na mesma tela.',
    passos: [
      ['Chegue', 'Abra a ordem e registre a saída e a chegada. As horas contam sozinhas.'],
      ['Registre', 'Marque o checklist, anote o material e fotografe antes e depois.'],
      ['Conclua', 'Colha a assinatura do cliente e envie o relatório.'],
    ],
    aviso: 'Fotos tiradas sem sinal ficam no celular até serem enviadas. Não desinstale o aplicativo antes disso.',
    botao: ['Abrir a central de operações', 'operacoes'],
  },
  {
    colecao: 'gestao',
    titulo: 'Como emitir um recibo',
    resumo: 'O cliente paga na porta e recebe o recibo numerado na hora.',
    passos: [
      ['Comece', 'Toque no **+** e em **Emitir recibo**. Escolhendo um orçamento, os dados já vêm preenchidos.'],
      ['Pagamento', 'Informe o valor e como foi pago, ou deixe como a receber.'],
      ['Envie', 'Gere o PDF e compartilhe com o cliente.'],
    ],
    botao: ['Abrir os recibos', 'recibos'],
  },
  {
    colecao: 'gestao',
    titulo: 'Como pedir material',
    resumo: 'O técnico anota o que falta, e o comprador vê antes de a van voltar.',
    passos: [
      ['Peça', 'Na ordem de serviço, toque em **Pedir material** e liste os itens.'],
      ['Aprove', 'Em **Compras**, o comprador aprova e define o fornecedor.'],
      ['Receba', 'Ao confirmar o recebimento, os itens do catálogo entram no estoque.'],
    ],
    botao: ['Abrir as compras', 'compras'],
  },
  {
    colecao: 'gestao',
    titulo: 'Como cadastrar alguém na equipe',
    resumo: 'Para convidar um funcionário: técnico, vendedor ou gerente, cada usuário vê só o que precisa.',
    passos: [
      [
        'Equipe',
        'Quem trabalhava sozinho muda isso antes: em **Central de operações**, abra **Seu acesso e configurações** e **Configurações da operação**. Escolha uma das formas em equipe e salve.',
      ],
      [
        'Cadastre',
        'No menu, abra **Usuários**, toque em **+** e informe nome, e-mail e a primeira senha. Na ficha da pessoa você marca os módulos que ela pode usar.',
      ],
      ['Avise', 'Depois da sincronização, ela entra no próprio celular com o e-mail e a senha.'],
    ],
    aviso: 'Somente administradores adicionam usuários.',
    botao: ['Abrir os usuários', 'usuarios'],
  },
];
