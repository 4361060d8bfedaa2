import { useQueryClient } from '@tanstack/react-query';
import { createMessageDrafts } from '@/chat/createMessageDrafts';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { quoteName } from '@/core/community/communityNames';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import type { NewParserOrder, ParserOrder } from '@/records/parserOrders';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { loadMyOrders, parserOrdersKey } from './myOrders';

type Field = keyof NewParserOrder;
const FIELDS: readonly Field[] = ['source_url', 'request_details', 'title'];

/** The fields of the next order, each stored until it is sent. */
const drafts = createMessageDrafts('parser_order');

export function useOrderField(field: Field) {
  const { text } = drafts.useDraft(field);
  const onChangeText = (typed: string) => drafts.change(field, { text: sanitizeText(typed) });
  return { value: text, onChangeText };
}

function readBody(): NewParserOrder {
  const [source_url = '', request_details = '', title] = FIELDS.map((field) =>
    drafts.read(field).text.trim(),
  );
  return { source_url, request_details, ...(title && { title }) };
}

/** Leaves alone what the user has typed since. */
function clearFields(sent: NewParserOrder) {
  for (const field of FIELDS) {
    if (drafts.read(field).text.trim() === (sent[field] ?? '')) drafts.drop(field);
  }
}

const requests = createOnceRunner('parser_requests');
const REQUEST = 'new';

/** Recognises an order whose reply was lost, and tells what it was sent with: the service returns only a part of that. */
function createRecognition() {
  let found: NewParserOrder | undefined;
  return {
    load: loadMyOrders,
    isCreatedFrom(order: ParserOrder, sent: NewParserOrder) {
      const isAlike =
        order.source_url === sent.source_url &&
        (order.request_details ?? sent.request_details) === sent.request_details &&
        (!sent.title || order.title === sent.title);
      if (isAlike) found = sent;
      return isAlike;
    },
    isFound: (body: NewParserOrder) => isDeepEqual(found, body),
  };
}

/** Orders a parser exactly once: each order is to be paid for. */
export function useCreateRequest() {
  const client = useQueryClient();
  const isSending = requests.useStatus(REQUEST) !== undefined;
  const reloadOrders = () => client.invalidateQueries({ queryKey: parserOrdersKey });

  /** `isEarlier`: it was sent by an earlier press, perhaps weeks ago, and may have been decided since. */
  function finish(sent: NewParserOrder, isEarlier: boolean) {
    clearFields(sent);
    const name = quoteName(sent.title ?? sent.source_url);
    toast.success(
      isEarlier
        ? `Заявка ${name} дошла ещё в прошлый раз: смотрите «Мои заказы»`
        : 'Заявка отправлена — ждите решения',
    );
  }

  return {
    isSending,

    async send() {
      const body = readBody();
      const { isFound, ...creation } = createRecognition();
      let isSentNow = false;
      try {
        const created = await requests.create(REQUEST, {
          ...creation,
          body,
          send: async () => {
            isSentNow = true;
            await api.post('/store/request', body);
            return true as const;
          },
        });
        if (created === true || isFound(body)) finish(body, !isSentNow);
        else
          toast.info(
            'Прежняя заявка всё-таки дошла. Новая не отправлена: если она нужна, отправьте ещё раз',
          );
      } catch (error) {
        tellError(error, 'Не удалось отправить заявку');
      }
      void reloadOrders();
    },

    /** Clears the fields when their order has arrived after all, although the app was closed before the reply. */
    async checkUnconfirmed() {
      await drafts.open();
      const { isFound, ...creation } = createRecognition();
      await requests.findCreated(REQUEST, creation).catch(() => {});
      const body = readBody();
      if (!isFound(body)) return;
      await requests.confirm(REQUEST);
      finish(body, true);
      void reloadOrders();
    },
  };
}
