// Modules run at their first use. These must run before anything else, because each hands the core something to call.
import '@/core/session/encerrar'; // a refused token ends the session
import '@/core/session/entrada'; // preferences go with the account's data
import '@/core/sync/push'; // what sends the queue after a save
import '@/core/sync/senhaPendente'; // waiting passwords go with the account's data
import '@/platform/notificacoes'; // a notification shows while the app is open
import '@/sync-rules/fotos/arquivos'; // photos go with the account's data
import { funcionalidades } from './funcionalidades';

for (const { aoIniciar } of funcionalidades) aoIniciar?.();
