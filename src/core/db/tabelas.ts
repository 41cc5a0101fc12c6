/**
 * Every table with its columns. The schema only grows: append a new column to the end of its table, and the phones that
 * have the table already get it at their next start. Nothing here is ever renamed, moved or removed.
 *
 * No row removes another: links between tables are plain numbers. The columns of COMUNS stand without their type.
 */
export const TABELAS: Readonly<Record<string, string>> = {
  // The company, its people and what the app keeps for itself
  app_config: 'chave TEXT PRIMARY KEY, valor TEXT',
  /** Changes on their way to the service, in the order of their ids. */
  sync_queue: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, entidade TEXT, entidade_id INTEGER, operacao TEXT, payload TEXT,
    tentativas INTEGER DEFAULT 0, criado_em TEXT DEFAULT (datetime('now')), falha_permanente INTEGER DEFAULT 0,
    erro_msg TEXT, erro_msg_anterior TEXT, tentativas_anteriores INTEGER, enviado INTEGER DEFAULT 0,
    sem_resposta INTEGER DEFAULT 0`,
  usuarios: `
    id, nome TEXT, email TEXT, telefone TEXT, cargo TEXT, comissao_perc REAL DEFAULT 0, ativo INTEGER DEFAULT 1,
    is_admin INTEGER DEFAULT 0, avatar_url TEXT, empresa_id INTEGER, comissao_venda_pct REAL DEFAULT 0,
    comissao_instalacao_pct REAL DEFAULT 0, permissoes TEXT, papel TEXT, acesso_plataforma TEXT, cargo_id INTEGER`,
  /** One row: what the signed-in user may do. */
  meu_acesso: `
    id INTEGER PRIMARY KEY CHECK (id = 1), permissoes TEXT, escopos TEXT, proprietario INTEGER DEFAULT 0,
    ver_valores INTEGER DEFAULT 0, ver_deslocamento_equipe INTEGER DEFAULT 0, atualizado_em TEXT,
    desconto_aplicar INTEGER DEFAULT 1, desconto_maximo_pct REAL`,
  cargos: `
    id, nome TEXT, chave TEXT, permissoes TEXT, escopos TEXT, de_campo INTEGER DEFAULT 0, sistema INTEGER DEFAULT 0,
    ativo INTEGER DEFAULT 1, desconto_max_pct REAL, ordem INTEGER DEFAULT 99`,
  notificacoes: 'id, tipo TEXT, titulo TEXT, corpo TEXT, lida INTEGER DEFAULT 0, dados TEXT, criado_em TEXT',
  parceiros: `
    id, nome TEXT, especialidade TEXT, cidade TEXT, estado TEXT, telefone TEXT, email TEXT,
    avaliacao REAL DEFAULT 0, bio TEXT, avatar_url TEXT, empresa_id INTEGER`,
  forum_topicos: `
    id, titulo TEXT, categoria TEXT, tipo TEXT DEFAULT 'pergunta', status TEXT DEFAULT 'aberto', corpo TEXT,
    autor_id INTEGER, autor_nome TEXT, votos INTEGER DEFAULT 0, respostas INTEGER DEFAULT 0,
    fixado INTEGER DEFAULT 0, criado_em TEXT`,
  forum_respostas: `
    id, topico_id INTEGER, corpo TEXT, autor_id INTEGER, autor_nome TEXT, votos INTEGER DEFAULT 0, criado_em TEXT`,

  // Service orders and field visits
  os: `
    id, numero TEXT, status TEXT DEFAULT 'aberta', tipo TEXT DEFAULT 'instalacao', prioridade TEXT DEFAULT 'normal',
    titulo TEXT, descricao TEXT, obs_interna TEXT, obs_cliente TEXT, cliente_id INTEGER, cliente_nome TEXT,
    cliente_telefone TEXT, cliente_email TEXT, tecnico_id INTEGER, tecnico_nome TEXT, endereco TEXT,
    exec_numero TEXT, exec_complemento TEXT, bairro TEXT, cidade TEXT, estado TEXT, cep TEXT, valor REAL DEFAULT 0,
    valor_final REAL DEFAULT 0, data_abertura TEXT, data_prevista TEXT, data_conclusao TEXT, observacoes TEXT,
    empresa_id INTEGER, criado_em TEXT, atualizado_em TEXT, notas_tecnico TEXT, assinatura_img TEXT,
    assinado_por TEXT, assinado_em TEXT, _dirty, _deleted, contato_nome TEXT, contato_telefone TEXT,
    hora_prevista TEXT, duracao_prevista_min INTEGER, latitude REAL, longitude REAL, orcamento_id INTEGER,
    resultado_atendimento TEXT, pendencia_motivo TEXT, pendencia_obs TEXT, retorno_necessario INTEGER DEFAULT 0,
    valor_recebido REAL, forma_pagamento TEXT, avaliacao_hash TEXT, avaliacao_nota INTEGER,
    avaliacao_comentario TEXT, id_recorrencia INTEGER, id_orcamento INTEGER, id_tecnico INTEGER,
    id_contrato INTEGER, server_id, origem_tipo TEXT, origem_rotulo TEXT`,
  os_fotos: `
    id, os_id INTEGER, uri TEXT, categoria TEXT DEFAULT 'durante', legenda TEXT, enviada INTEGER DEFAULT 0,
    criado_em TEXT, server_id, _dirty, _deleted, exclusao_confirmada INTEGER DEFAULT 0, revision INTEGER DEFAULT 0,
    upload_uuid TEXT, uri_remota TEXT, cache_bytes INTEGER DEFAULT 0, cache_tentar_depois INTEGER DEFAULT 0,
    sync_erro TEXT`,
  os_checklist: `
    id, os_id INTEGER, item TEXT, concluido INTEGER DEFAULT 0, ordem INTEGER DEFAULT 0,
    obrigatorio INTEGER DEFAULT 0, _dirty, server_id`,
  os_notas: 'id, os_id INTEGER, texto TEXT, autor_id INTEGER, autor_nome TEXT, criado_em TEXT, server_id, _dirty',
  os_tecnicos: `
    id, os_id INTEGER NOT NULL, usuario_id INTEGER, usuario_nome TEXT, funcao TEXT DEFAULT 'executor',
    checkin_em TEXT, checkout_em TEXT, _dirty, id_tecnico INTEGER, server_id`,
  os_itens: `
    id, os_id INTEGER NOT NULL, tipo TEXT DEFAULT 'servico', descricao TEXT, quantidade REAL DEFAULT 1,
    unidade TEXT DEFAULT 'un', preco_unitario REAL DEFAULT 0, total REAL DEFAULT 0, executado INTEGER DEFAULT 0,
    ordem INTEGER DEFAULT 0, _dirty, quantidade_utilizada REAL, catalogo_id INTEGER, server_id,
    origem TEXT DEFAULT 'contratado'`,
  os_pendencias: `
    id, server_id, os_id INTEGER NOT NULL, descricao TEXT NOT NULL, motivo TEXT, status TEXT DEFAULT 'aberta',
    tecnico_id INTEGER, responsavel_nome TEXT, retorno_data TEXT, retorno_hora TEXT, resolvida_em TEXT, _dirty,
    _deleted, agenda_visita_id INTEGER`,
  os_apontamentos: `
    id, os_id INTEGER NOT NULL, tipo TEXT DEFAULT 'trabalho', tecnico_nome TEXT, inicio TEXT NOT NULL, fim TEXT,
    horas_calc REAL, obs TEXT, _dirty, server_id, expira_em TEXT, fim_motivo TEXT, expirado_em TEXT,
    aguardando_reconciliacao INTEGER DEFAULT 0, id_tecnico INTEGER, id_usuario INTEGER, visita_id INTEGER,
    lat_inicio REAL, lng_inicio REAL, lat_fim REAL, lng_fim REAL, distancia_m INTEGER, origem TEXT,
    chegada_origem TEXT`,
  /** Positions recorded during a time record. */
  os_deslocamento_pontos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, apontamento_id INTEGER NOT NULL, apontamento_server_id INTEGER,
    lat REAL NOT NULL, lng REAL NOT NULL, precisao_m INTEGER, velocidade REAL, provedor TEXT,
    registrado_em TEXT NOT NULL, enviado INTEGER DEFAULT 0`,
  os_recorrencias: `
    id, titulo TEXT, tipo TEXT DEFAULT 'manutencao_preventiva', frequencia TEXT DEFAULT 'mensal',
    dia_do_mes INTEGER, proximo_em TEXT, ativo INTEGER DEFAULT 1, cliente_id INTEGER, cliente_nome TEXT,
    tecnico_id INTEGER, descricao TEXT, valor_estimado REAL, prioridade TEXT DEFAULT 'normal', _dirty`,
  os_equipamentos: `
    id, os_id INTEGER NOT NULL, tipo TEXT DEFAULT 'outro', marca TEXT, modelo TEXT, numero_serie TEXT,
    garantia_meses INTEGER, local_instalacao TEXT, obs TEXT, _dirty, server_id`,
  /** What a technician needs at the client, per order, as the service last sent it. */
  atendimento_cache: 'os_local_id INTEGER PRIMARY KEY, conteudo TEXT NOT NULL, atualizado_em TEXT NOT NULL',
  /** Answers of a technician that wait for the service. */
  atendimento_pendentes: `
    uuid TEXT PRIMARY KEY, os_local_id INTEGER NOT NULL, payload TEXT NOT NULL, recebido INTEGER NOT NULL DEFAULT 0,
    erro TEXT, criado_em TEXT NOT NULL`,
  biblioteca_arquivos: `
    documento_id INTEGER PRIMARY KEY, sha256 TEXT NOT NULL, uri TEXT NOT NULL, bytes INTEGER NOT NULL DEFAULT 0`,

  // Agenda, routes and teams
  agenda_config: `
    id, jornada_inicio TEXT, jornada_fim TEXT, almoco_inicio TEXT, almoco_fim TEXT, dias_semana TEXT,
    jornada_min INTEGER, duracao_padrao_min INTEGER, hora_dia_inteiro TEXT, modo_equipe TEXT,
    lembretes_ativo INTEGER, lembrete_padrao TEXT, lembrete_som INTEGER, lembrete_popup INTEGER,
    lembrete_vibrar INTEGER, feriados_nacionais INTEGER, trabalha_feriado INTEGER, mostrar_numero_semana INTEGER,
    primeiro_dia_semana INTEGER, vista_padrao TEXT, hora_min TEXT, hora_max TEXT, mostrar_fds INTEGER, _dirty,
    atualizado_em TEXT, mensagens TEXT, janela_chegada_padrao_min INTEGER DEFAULT 0, operacao_nova INTEGER DEFAULT 0`,
  agenda_dias_nao_uteis: `
    id, server_id, data TEXT NOT NULL, descricao TEXT, tipo TEXT DEFAULT 'recesso', tecnico_id INTEGER, _deleted,
    _dirty, atualizado_em TEXT`,
  agenda_visitas: `
    id, server_id, empresa_id INTEGER, origem_tipo TEXT NOT NULL, origem_id INTEGER, cliente_id INTEGER,
    cliente_nome TEXT, local TEXT, titulo TEXT NOT NULL, descricao TEXT, tipo TEXT, status TEXT DEFAULT 'agendado',
    reserva_expira_em TEXT, data TEXT NOT NULL, dia_inteiro INTEGER DEFAULT 0, janela_inicio TEXT, janela_fim TEXT,
    duracao_prevista_min INTEGER, tecnico_id INTEGER, check_in_em TEXT, check_out_em TEXT,
    confirmado_cliente_em TEXT, motivo_codigo TEXT, motivo_texto TEXT, notif_local_id TEXT, auxiliares_json TEXT,
    criado_em TEXT, atualizado_em TEXT, _dirty, _deleted, latitude REAL, longitude REAL, avisado_em TEXT,
    retorno_de_visita_id INTEGER, origem_os_local_id INTEGER, resultado_visita_json TEXT,
    confirmacao_cliente_json TEXT, chegada_ate TEXT, equipe_id INTEGER, cliente_telefone TEXT, presencial INTEGER`,
  agenda_compromissos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, tipo TEXT NOT NULL DEFAULT 'outro', titulo TEXT NOT NULL, descricao TEXT,
    data TEXT NOT NULL, hora TEXT, duracao_min INTEGER DEFAULT 60, cliente_nome TEXT, cliente_id INTEGER,
    orcamento_id INTEGER, os_id INTEGER, local TEXT, notificacao_min INTEGER DEFAULT 30, notif_id TEXT,
    status TEXT DEFAULT 'pendente', criado_em TEXT DEFAULT (datetime('now')), empresa_id INTEGER, _deleted,
    tecnico_id INTEGER, tecnico_nome TEXT, _dirty, server_id, latitude REAL, longitude REAL, avisado_em TEXT,
    presencial INTEGER`,
  rota_config: `
    id, km_por_litro REAL, preco_combustivel REAL, custo_hora_padrao REAL, origem_tipo TEXT, endereco_base TEXT,
    lat_base REAL, lng_base REAL, padrao TEXT, _dirty, atualizado_em TEXT, rigor_janela TEXT, lat_empresa REAL,
    lng_empresa REAL, rotulo_empresa TEXT`,
  rota_ordem_dia: `
    id, data TEXT NOT NULL, tecnico_id INTEGER NOT NULL, chave TEXT NOT NULL, ordem INTEGER NOT NULL,
    previsao_chegada TEXT, previsao_inicio TEXT, aplicado_por INTEGER, atualizado_em TEXT`,
  tecnicos: `
    id, empresa_id INTEGER, nome TEXT NOT NULL, telefone TEXT, ativo INTEGER DEFAULT 1, usuario_id INTEGER,
    usuario_nome TEXT, atualizado_em TEXT, _deleted, jornada_inicio TEXT, jornada_fim TEXT, dias_semana TEXT,
    equipe_id INTEGER`,
  equipes: 'id, nome TEXT, cor TEXT, responsavel_id INTEGER',
  equipe_membros: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, nome TEXT NOT NULL, cargo TEXT, email TEXT, telefone TEXT,
    usuario_id INTEGER, cor_agenda TEXT DEFAULT '#00B7C2', status TEXT DEFAULT 'ativo', obs TEXT, foto_url TEXT,
    empresa_id INTEGER, criado_em TEXT, _dirty, _deleted, tecnico_id INTEGER, server_id`,
  equipe_disponibilidade: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, membro_id INTEGER NOT NULL, data TEXT NOT NULL,
    tipo TEXT DEFAULT 'indisponivel', obs TEXT, empresa_id INTEGER, _dirty, _deleted, server_id`,

  // Quotes
  orcamentos: `
    id, numero TEXT, status TEXT DEFAULT 'rascunho', titulo TEXT, referencia TEXT, cliente_id INTEGER,
    cliente_nome TEXT, validade TEXT, validade_dias INTEGER, prazo_execucao TEXT, condicao_pagamento_id INTEGER,
    condicao_pagamento_nome TEXT, subtotal REAL DEFAULT 0, desconto REAL DEFAULT 0,
    desconto_tipo TEXT DEFAULT 'valor', desconto_valor REAL DEFAULT 0, taxa_entrega REAL DEFAULT 0,
    outras_taxas REAL DEFAULT 0, total REAL DEFAULT 0, meios_pagamento TEXT, garantia TEXT, escopo_inclui TEXT,
    escopo_nao_inclui TEXT, clausulas TEXT, observacoes TEXT, anotacoes TEXT, empresa_id INTEGER, criado_em TEXT,
    atualizado_em TEXT, _dirty, _deleted, desconto_servico_tipo TEXT DEFAULT 'valor',
    desconto_servico_valor REAL DEFAULT 0, desconto_produto_tipo TEXT DEFAULT 'valor',
    desconto_produto_valor REAL DEFAULT 0, desconto_somente_avista INTEGER DEFAULT 0, taxa_descricao TEXT,
    pdf_template TEXT DEFAULT 'classic', data_emissao TEXT, endereco_atendimento TEXT, atend_cep TEXT,
    atend_rua TEXT, atend_numero TEXT, atend_complemento TEXT, atend_bairro TEXT, atend_cidade TEXT,
    atend_estado TEXT, cliente_nome_snapshot TEXT, cliente_email_snapshot TEXT, cliente_telefone_snapshot TEXT,
    cliente_doc_snapshot TEXT, cliente_endereco_snapshot TEXT, cliente_bairro_snapshot TEXT,
    cliente_cidade_snapshot TEXT, cliente_estado_snapshot TEXT, garantia_configurada INTEGER DEFAULT 0,
    garantia_id INTEGER, tipo_servico TEXT, visto_em TEXT, visto_ultimo_em TEXT, visto_count INTEGER DEFAULT 0,
    link_gerado_em TEXT, visitantes_count INTEGER DEFAULT 0, visto_segundos INTEGER DEFAULT 0, total_original REAL,
    conta_bancaria_id INTEGER, categoria TEXT, usuario_criador_id INTEGER, usuario_criador_nome TEXT,
    manut_equip_tipo TEXT, manut_equip_marca TEXT, manut_equip_modelo TEXT, manut_equip_serie TEXT,
    manut_equip_estado TEXT, manut_defeito TEXT, manut_tipo TEXT, manut_urgencia TEXT, manut_laudo TEXT,
    manut_relatorio TEXT, motivo_perda TEXT, origem_lead TEXT, projeto_2d_id INTEGER,
    projeto_2d_local_pendente INTEGER, incluir_projeto_pdf INTEGER DEFAULT 0, server_id, pacote_aprovado_nome TEXT,
    pacote_aprovado_id INTEGER`,
  orcamento_itens: `
    id, orcamento_id INTEGER, catalogo_id INTEGER, tipo TEXT DEFAULT 'servico', descricao TEXT,
    unidade TEXT DEFAULT 'un', quantidade REAL DEFAULT 1, preco_unit REAL DEFAULT 0, desconto REAL DEFAULT 0,
    total REAL DEFAULT 0, detalhes TEXT, duracao_estimada TEXT, opcional INTEGER DEFAULT 0,
    aceito INTEGER DEFAULT 0, opcional_motivo TEXT, aceito_em TEXT, opcional_sob_consulta INTEGER DEFAULT 0,
    opcional_tipo TEXT, opcional_titulo TEXT, server_id, _dirty, _deleted, pacote_id INTEGER,
    ordem INTEGER DEFAULT 0`,
  orcamento_pacotes: `
    id, orcamento_id INTEGER, nome TEXT, ordem INTEGER DEFAULT 0, recomendado INTEGER DEFAULT 0, descricao TEXT,
    server_id, _dirty`,
  /** The parts that make up an item. */
  orcamento_item_composicao: `
    id, server_id, id_orcamento_item INTEGER, orcamento_id INTEGER, id_item_catalogo INTEGER, nome TEXT,
    quantidade REAL DEFAULT 1, preco_unit REAL DEFAULT 0, ordem INTEGER DEFAULT 0, _dirty`,
  orcamento_condicoes_pagamento: `
    id, orcamento_id INTEGER, titulo TEXT, forma_entrada TEXT, valor_entrada REAL, forma_parcelas TEXT,
    num_parcelas INTEGER, descricao TEXT, ordem INTEGER DEFAULT 0, taxa_modo TEXT, taxa_maquininha TEXT, notas TEXT,
    _dirty, server_id`,
  orcamento_fotos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, orcamento_id INTEGER, uri TEXT, titulo TEXT DEFAULT '',
    criado_em TEXT DEFAULT (datetime('now')), path TEXT, ordem INTEGER DEFAULT 0, _dirty, data_foto TEXT,
    descricao TEXT, banco_local_id INTEGER, banco_servidor_id INTEGER, server_id, uri_local TEXT,
    enviada INTEGER DEFAULT 0`,
  orcamento_agendamentos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, orcamento_id INTEGER UNIQUE, status TEXT DEFAULT 'nao_confirmado',
    data_execucao TEXT, periodo TEXT, descricao TEXT, anotacoes TEXT, lembrete TEXT,
    criado_em TEXT DEFAULT (datetime('now')), _dirty, notif_id TEXT, hora_inicio TEXT, duracao_horas REAL DEFAULT 1,
    server_id, tecnico_id INTEGER, dia_inteiro INTEGER DEFAULT 0, hora_fim TEXT, cliente_nome TEXT,
    orcamento_numero TEXT, empresa_id INTEGER, _deleted`,
  orcamento_config: 'orcamento_id INTEGER PRIMARY KEY, valor TEXT, _dirty',
  orcamento_clausulas: `
    id, server_id, orcamento_id INTEGER, titulo TEXT, texto TEXT, origem TEXT DEFAULT 'manual', origem_id INTEGER,
    ordem INTEGER DEFAULT 0, _dirty, _deleted`,
  orcamento_alteracoes: `
    id, orcamento_id INTEGER, acao TEXT, de_nome TEXT, de_valor REAL, para_nome TEXT, para_valor REAL,
    total_antes REAL, total_depois REAL, ocorrido_em TEXT`,
  orcamento_visitas: `
    id, orcamento_id INTEGER, dispositivo TEXT, modelo TEXT, navegador TEXT, cidade TEXT, uf TEXT,
    acessos INTEGER DEFAULT 1, segundos_total INTEGER DEFAULT 0, ip_parcial TEXT, primeiro_acesso_em TEXT,
    ultimo_acesso_em TEXT`,
  banco_fotos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id INTEGER UNIQUE, nome TEXT DEFAULT '', path TEXT,
    uri TEXT NOT NULL DEFAULT '', criado_em TEXT DEFAULT (datetime('now')), _dirty, uri_local TEXT`,
  empresa_clausulas: `
    id, titulo TEXT, texto TEXT, categoria TEXT DEFAULT 'geral', tipo_contrato TEXT DEFAULT 'ambos',
    ordem INTEGER DEFAULT 0, ativo INTEGER DEFAULT 1, atualizado_em TEXT, _dirty, _deleted`,
  /** Clauses offered to every company of a trade. */
  clausulas_biblioteca: `
    id, ramo TEXT DEFAULT 'geral', categoria TEXT, titulo TEXT, texto TEXT, variaveis TEXT, ordem INTEGER DEFAULT 0`,
  condicoes_pagamento: 'id, nome TEXT, parcelas INTEGER DEFAULT 1, descricao TEXT, empresa_id INTEGER',
  condicoes_pagamento_favoritas: `
    id, server_id, empresa_id INTEGER, titulo TEXT, forma_entrada TEXT, valor_entrada REAL, forma_parcelas TEXT,
    num_parcelas INTEGER, descricao TEXT, ordem INTEGER DEFAULT 0, atualizado_em TEXT, _dirty, _deleted`,

  // Clients with their equipment and warranties, catalogue, kits, public site
  clientes: `
    id, nome TEXT, nome_fantasia TEXT, tipo TEXT DEFAULT 'pf', cpf_cnpj TEXT, nascimento TEXT, ie TEXT, im TEXT,
    email TEXT, telefone TEXT, celular TEXT, endereco TEXT, numero TEXT, complemento TEXT, bairro TEXT, cidade TEXT,
    estado TEXT, cep TEXT, observacoes TEXT, origem TEXT, empresa_id INTEGER, criado_em TEXT, atualizado_em TEXT,
    _dirty, _deleted, latitude REAL, longitude REAL, status TEXT DEFAULT 'ativo',
    celular_whatsapp INTEGER DEFAULT 1, tags TEXT, vendedor_id INTEGER, vendedor_nome TEXT, server_id,
    razao_social TEXT, whatsapp_numero TEXT, endereco_id INTEGER`,
  equipamentos_instalados: `
    id, id_cliente INTEGER NOT NULL, modelo TEXT NOT NULL, fabricante TEXT, numero_serie TEXT, tipo TEXT,
    local_instalacao TEXT, data_instalacao TEXT, tecnico_nome TEXT, status TEXT DEFAULT 'ativo', garantia_ate TEXT,
    observacoes TEXT, id_os INTEGER, id_orcamento INTEGER, criado_em TEXT, atualizado_em TEXT, id_projeto INTEGER,
    equip_uid TEXT, proxima_manutencao TEXT, projeto_local INTEGER, _dirty`,
  garantias: `
    id, id_orcamento INTEGER, id_os INTEGER, cliente_id INTEGER, cliente_nome TEXT, status TEXT DEFAULT 'ativa',
    data_inicio TEXT, data_fim TEXT, observacoes TEXT, certificado_gerado INTEGER DEFAULT 0, atualizado_em TEXT,
    _dirty, _deleted`,
  garantia_itens: `
    id, garantia_id INTEGER, descricao TEXT, tipo TEXT DEFAULT 'servico', meses INTEGER DEFAULT 0, data_fim TEXT,
    tem_garantia INTEGER DEFAULT 1, orcamento_item_id INTEGER`,
  catalogo: `
    id, tipo TEXT DEFAULT 'produto', codigo TEXT, ean13 TEXT, descricao TEXT, descricao_longa TEXT, detalhes TEXT,
    publicar_no_site INTEGER DEFAULT 0, preco_publico_modo TEXT DEFAULT 'sob_consulta',
    controla_estoque INTEGER DEFAULT 1, marca TEXT, garantia_texto TEXT, garantia_meses INTEGER, video_url TEXT,
    selo TEXT, preco_promocional REAL, promocao_fim TEXT, promocao_nome TEXT, id_promocao INTEGER,
    termos_busca TEXT, peso_kg REAL, largura_cm REAL, altura_cm REAL, profundidade_cm REAL, seo_titulo TEXT,
    seo_slug TEXT, seo_descricao TEXT, seo_canonica TEXT, unidade TEXT DEFAULT 'un', preco REAL DEFAULT 0,
    custo REAL DEFAULT 0, markup_percent REAL DEFAULT 0, categoria TEXT, ativo INTEGER DEFAULT 1,
    empresa_id INTEGER, atualizado_em TEXT, _dirty, imagem_url TEXT, estoque_atual REAL DEFAULT 0,
    estoque_minimo REAL DEFAULT 0, fornecedor TEXT, server_id, _deleted`,
  catalogo_categorias: `
    id, nome TEXT NOT NULL UNIQUE, tipo TEXT, ativo INTEGER DEFAULT 1, empresa_id INTEGER, _dirty, _deleted,
    id_pai INTEGER, destaque_menu INTEGER DEFAULT 0, descricao TEXT, ordem INTEGER DEFAULT 0, seo_titulo TEXT,
    seo_slug TEXT, seo_descricao TEXT, seo_canonica TEXT, imagem TEXT`,
  catalogo_item_categoria: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id, catalogo_id INTEGER NOT NULL, categoria_id INTEGER NOT NULL,
    empresa_id INTEGER, _dirty, _deleted`,
  catalogo_specs: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id, catalogo_id INTEGER NOT NULL, chave TEXT NOT NULL, valor TEXT,
    ordem INTEGER DEFAULT 0, empresa_id INTEGER, _dirty, _deleted`,
  catalogo_relacionados: `
    id, item_id INTEGER, item_relacionado_id INTEGER, tipo TEXT DEFAULT 'alternativa', ordem INTEGER DEFAULT 0`,
  catalogo_movimentacoes: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, catalogo_id INTEGER NOT NULL, tipo TEXT NOT NULL,
    quantidade REAL NOT NULL DEFAULT 0, estoque_antes REAL DEFAULT 0, estoque_depois REAL DEFAULT 0, motivo TEXT,
    referencia TEXT, criado_em TEXT NOT NULL, server_id, sync_chave TEXT, _dirty`,
  catalogo_fotos_pendentes: 'id, catalogo_id INTEGER, uri TEXT, tentativas INTEGER DEFAULT 0, criado_em TEXT',
  catalogo_marcas: 'id, nome TEXT NOT NULL, nome_norm TEXT, logo TEXT, empresa_id INTEGER',
  fornecedores: 'id, server_id, empresa_id INTEGER, nome TEXT, telefone TEXT, atualizado_em TEXT, _dirty, _deleted',
  /** The catalogue item that a company uses for a material of its projects. */
  padroes_catalogo_material: `
    id TEXT PRIMARY KEY, material_nome TEXT, catalogo_id INTEGER, catalogo_nome TEXT, atualizado_em TEXT, _dirty,
    _deleted`,
  kits: `
    id, nome TEXT, descricao TEXT, empresa_id INTEGER, atualizado_em TEXT, _dirty, markup_percent REAL,
    preco_fixo_total REAL, tipo TEXT DEFAULT 'servico', server_id, imagem_path TEXT`,
  kit_itens: `
    id, kit_id INTEGER, catalogo_id INTEGER, descricao TEXT, quantidade REAL DEFAULT 1,
    modo_preco TEXT DEFAULT 'catalogo', desconto_percent REAL, preco_unit REAL DEFAULT 0, unidade TEXT DEFAULT 'un',
    tipo TEXT DEFAULT 'servico', _dirty, server_id`,
  site_banners: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id, nome TEXT NOT NULL, imagem TEXT NOT NULL, imagem_mobile TEXT,
    link TEXT, ativo INTEGER DEFAULT 1, empresa_id INTEGER, _dirty, _deleted`,

  // Receipts, contracts, money, purchases, sales pipeline, projects
  recibos: `
    id, numero TEXT, cliente_id INTEGER, cliente_nome TEXT, cliente_documento TEXT, cliente_telefone TEXT,
    cliente_email TEXT, cliente_endereco TEXT, valor REAL DEFAULT 0, descricao TEXT, observacoes TEXT,
    referencia TEXT, forma_pagamento TEXT, status_recibo TEXT DEFAULT 'recebido', data_emissao TEXT,
    data_pagamento TEXT, data_servico TEXT, id_orcamento INTEGER, id_os INTEGER, empresa_id INTEGER, criado_em TEXT,
    _dirty, informacoes_adicionais TEXT, template_pdf TEXT DEFAULT 'formal', _deleted, server_id, assinado_em TEXT`,
  recibo_pagamentos: `
    id, recibo_id INTEGER NOT NULL, forma_pagamento TEXT, valor REAL DEFAULT 0, num_parcelas INTEGER DEFAULT 1,
    _dirty`,
  contratos: `
    id, status TEXT DEFAULT 'ativo', tipo TEXT DEFAULT 'manutencao', cliente_id INTEGER, cliente_nome TEXT,
    titulo TEXT, descricao TEXT, data_inicio TEXT, data_fim TEXT, empresa_id INTEGER, criado_em TEXT,
    atualizado_em TEXT, _dirty, id_orcamento INTEGER, _deleted`,
  contrato_visitas: `
    id, contrato_id INTEGER, data_prevista TEXT, data_realizada TEXT, status TEXT DEFAULT 'pendente',
    observacoes TEXT, tecnico_id INTEGER, _dirty, _deleted`,
  lancamentos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, tipo TEXT NOT NULL DEFAULT 'despesa', categoria TEXT,
    descricao TEXT NOT NULL, valor REAL NOT NULL DEFAULT 0, data TEXT NOT NULL, forma_pagamento TEXT, os_id INTEGER,
    orcamento_id INTEGER, recibo_id INTEGER, observacoes TEXT, empresa_id INTEGER,
    criado_em TEXT DEFAULT (datetime('now')), _dirty, _deleted, server_id`,
  comissoes: `
    id, id_os INTEGER, id_orcamento INTEGER, tipo TEXT, id_usuario INTEGER, usuario_nome TEXT,
    valor_base REAL DEFAULT 0, percentual REAL DEFAULT 0, valor_comissao REAL DEFAULT 0,
    status TEXT DEFAULT 'pendente', gerada_em TEXT, paga_em TEXT, _deleted`,
  contas_bancarias: `
    id, apelido TEXT, banco_codigo TEXT, banco_nome TEXT, agencia TEXT, conta TEXT,
    tipo_conta TEXT DEFAULT 'corrente', doc_titular TEXT, chave_pix TEXT, padrao INTEGER DEFAULT 0, criado_em TEXT,
    atualizado_em TEXT, _dirty, _deleted`,
  pedidos_compra: `
    id, numero TEXT, status TEXT DEFAULT 'rascunho', fornecedor TEXT, fornecedor_contato TEXT, total REAL DEFAULT 0,
    id_os INTEGER, id_orcamento INTEGER, motivo TEXT, id_lancamento INTEGER, obs TEXT, data_necessidade TEXT,
    solicitante_nome TEXT, aprovador_nome TEXT, id_usuario_solicitante INTEGER, id_usuario_aprovador INTEGER,
    data_aprovacao TEXT, data_envio TEXT, data_recebimento TEXT, data_pagamento TEXT, criado_em TEXT,
    atualizado_em TEXT, server_id, _dirty, _deleted`,
  pedido_compra_itens: `
    id, id_pedido INTEGER NOT NULL, nome TEXT NOT NULL, descricao TEXT, unidade TEXT DEFAULT 'un',
    quantidade REAL DEFAULT 1, valor_unitario REAL DEFAULT 0, total REAL DEFAULT 0,
    quantidade_recebida REAL DEFAULT 0, id_item_catalogo INTEGER`,
  pipeline_colunas: 'id, nome TEXT, ordem INTEGER DEFAULT 0, cor TEXT, empresa_id INTEGER',
  pipeline_cards: `
    id, coluna_id INTEGER, titulo TEXT, descricao TEXT, cliente_id INTEGER, cliente_nome TEXT, valor REAL DEFAULT 0,
    responsavel_id INTEGER, responsavel_nome TEXT, data_prevista TEXT, ordem INTEGER DEFAULT 0, empresa_id INTEGER,
    criado_em TEXT, _dirty`,
  pipeline_interacoes: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id, orcamento_id INTEGER NOT NULL, usuario_nome TEXT,
    tipo TEXT DEFAULT 'nota', descricao TEXT, criado_em TEXT, _dirty`,
  projetos_2d: `
    id, nome TEXT, id_cliente INTEGER, cliente_nome TEXT, status TEXT DEFAULT 'rascunho', dados TEXT, server_id,
    criado_em TEXT, atualizado_em TEXT, _dirty, _deleted, snapshot_uri TEXT, snapshot_atualizado_em TEXT,
    snapshot_legenda TEXT, revisao INTEGER DEFAULT 0, chave_criacao TEXT, id_cliente_remoto INTEGER`,
  projeto_equip_fotos: `
    id INTEGER PRIMARY KEY AUTOINCREMENT, server_id INTEGER UNIQUE, projeto_id INTEGER NOT NULL,
    equip_uid TEXT NOT NULL, tipo TEXT DEFAULT 'instalada', uri TEXT NOT NULL DEFAULT '', path TEXT,
    criado_em TEXT DEFAULT (datetime('now')), _dirty, chave TEXT`,
};

/** What these columns are wherever a table has them. */
export const COMUNS: Readonly<Record<string, string>> = {
  id: 'INTEGER PRIMARY KEY',
  server_id: 'INTEGER',
  _dirty: 'INTEGER DEFAULT 0',
  _deleted: 'INTEGER DEFAULT 0',
};

/** The switches of `agenda_config`: stored as 1 and 0, while the service says true and false. */
export const CHAVETAS_DA_AGENDA: readonly string[] = [
  'lembretes_ativo',
  'lembrete_som',
  'lembrete_popup',
  'lembrete_vibrar',
  'feriados_nacionais',
  'trabalha_feriado',
  'mostrar_numero_semana',
  'mostrar_fds',
];
