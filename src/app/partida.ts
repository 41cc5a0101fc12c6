// Modules run at their first use. These must run before anything else, because each hands the core something to call.
import '@/core/acesso/encerrar'; // a refused token ends the session
import '@/core/acesso/entrada'; // preferences go with the account's data
import '@/core/sync/envio/push'; // what sends the queue after a save
import '@/core/sync/envio/senhaPendente'; // waiting passwords go with the account's data
import '@/platform/notificacoes'; // a notification shows while the app is open
import '@/features/ordens/fotos/arquivos'; // photos go with the account's data
import { ganchosDaSessaoEmFalta } from '@/core/session/ganchos';
import { ganchosEmFalta, preencherGanchos } from '@/core/sync/ganchos';
import { envios } from './envios';
import { funcionalidades } from './funcionalidades';

preencherGanchos({ envios });
for (const { aoIniciar } of funcionalidades) aoIniciar?.();

// A hook that does nothing would drop a part of every pull without a word.
const emFalta = [...ganchosEmFalta(), ...ganchosDaSessaoEmFalta()];
if (emFalta.length > 0) throw new Error(`Ganchos sem função: ${emFalta.join(', ')}`);
