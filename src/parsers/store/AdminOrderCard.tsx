/*
 * Shows the details of an order to the staff and offers the step that its status allows: accept or
 * reject while it is 'requested', deliver once it is 'paid'. Accepting runs straight from its
 * button, while rejecting and delivering first open a form in the card. All three steps pass
 * through takeStep, which tells the user about a failure and answers whether the step was taken.
 * The forms keep what is typed as drafts in orderMessages, under the order's id, and drop the
 * draft only after their step has succeeded.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { ParserOrder } from '@/records/parserOrders';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { ButtonPair } from '@/ui/kit/ButtonPair';
import { Spacing } from '@/ui/tokens';
import {
  type StepOutcome,
  useAcceptOrder,
  useDeliverOrder,
  useRejectOrder,
  useSetAutopilot,
} from './adminOrders';
import { getOrderDraftKey, orderMessages } from './orderMessages';
import { describeStatus } from './orderTexts';

/** What the customer asks for, and what the staff can do about it. */
export function AdminOrderCard({ order }: { order: ParserOrder }) {
  // An order that comes without ai_autopilot shows the toggle as off.
  const { id, source_url, request_details, status, ai_autopilot = false } = order;
  const autopilot = useSetAutopilot(order);
  const accept = useAcceptOrder(id);
  // The form that is open, or undefined for none; one value for both means that they can't be open
  // together. The status decides on the buttons alone, so a form that is already open stays when
  // the status changes under it.
  const [form, setForm] = useState<'reject' | 'deliver'>();

  return (
    <AppCard style={styles.card}>
      {source_url ? <AppText selectable>{source_url}</AppText> : null}
      {request_details ? <AppText selectable>{request_details}</AppText> : null}
      <AppText weight="medium" tone="accent">{`Статус: ${status}`}</AppText>
      <AppToggle
        nested
        title="Автопилот Claude"
        subtitle="Авто-ответ клиенту на новые сообщения"
        value={ai_autopilot}
        disabled={autopilot.isPending}
        onValueChange={(enabled) => void autopilot.set(enabled)}
      />
      {status === 'requested' && form !== 'reject' && (
        <ButtonPair>
          <AppButton
            title="Берём"
            loading={accept.isRunning}
            onPress={() => void takeStep(accept.take(), 'Заказ не взят в работу')}
          />
          <AppButton title="Отказать" variant="danger" onPress={() => setForm('reject')} />
        </ButtonPair>
      )}
      {form === 'reject' && <RejectForm id={id} onDone={() => setForm(undefined)} />}
      {status === 'paid' && form !== 'deliver' && (
        <AppButton title="Выдать парсер" onPress={() => setForm('deliver')} />
      )}
      {form === 'deliver' && (
        <DeliverForm id={id} title={order.title ?? ''} onDone={() => setForm(undefined)} />
      )}
    </AppCard>
  );
}

/** True when the step was taken; otherwise tells why not. */
async function takeStep(step: Promise<StepOutcome>, failure: string): Promise<boolean> {
  // The step is already running when it gets here, as the caller passes its promise. It can end in
  // three ways: done, refused because the order has moved on, or failed with an error. The last
  // two both give false, so a form stays open with its text.
  try {
    const { isDone, order } = await step;
    if (!isDone) {
      // A refused step comes back with the order as it is now, whose status explains the refusal.
      // No order means that it is gone.
      toast.info(
        order
          ? `Статус заказа уже изменился: «${describeStatus(order.status, 'staff')}»`
          : 'Этого заказа больше нет',
      );
    }
    return isDone;
  } catch (error) {
    tellError(error, failure);
    return false;
  }
}

/**
 * The reason is required: the button stays disabled while the text is blank, and the text is sent
 * trimmed.
 */
function RejectForm({ id, onDone }: { id: string; onDone: () => void }) {
  const reject = useRejectOrder(id);
  // 'reason' keeps this draft apart from the order's chat messages and from the 'name' of the
  // delivery form.
  const key = getOrderDraftKey({ orderId: id }, 'reason');
  const { text } = orderMessages.useDraft(key);

  async function submit() {
    // Leaving here keeps both the draft and the form, so the staff can try again without typing
    // the reason anew.
    if (!(await takeStep(reject.take({ reason: text.trim() }), 'Отказ не отправлен'))) return;
    orderMessages.drop(key);
    onDone();
  }

  return (
    <>
      <AppInput
        nested
        multiline
        placeholder="Причина отказа"
        autoCapitalize="sentences"
        autoCorrect
        value={text}
        onChangeText={(typed) => orderMessages.change(key, { text: sanitizeText(typed) })}
      />
      <AppButton
        title="Отправить отказ"
        variant="danger"
        loading={reject.isRunning}
        disabled={text.trim() === ''}
        onPress={() => void submit()}
      />
    </>
  );
}

type DeliverFormProps = { id: string; title: string; onDone: () => void };

/**
 * Asks for the name under which the parser is handed over, starting from the draft or, without
 * one, from the order's title.
 */
function DeliverForm({ id, title, onDone }: DeliverFormProps) {
  const deliver = useDeliverOrder(id);
  const key = getOrderDraftKey({ orderId: id }, 'name');
  // The field has a state of its own, because an empty draft stands for the title. If the field
  // showed the draft directly, clearing it would bring the title straight back.
  const [name, setName] = useState(() => orderMessages.read(key).text || title);

  // With the title "Афиша", typing "Афиша 2" stores a draft, and going back to "Афиша" empties it.
  // A cleared field also stores an empty draft, so the form starts from the title when it is
  // opened again.
  function change(typed: string) {
    const text = sanitizeText(typed);
    setName(text);
    // The order's own title needs no draft.
    orderMessages.change(key, { text: text === title ? '' : text });
  }

  async function submit() {
    // On failure the typed name stays both in the field and in the draft.
    if (!(await takeStep(deliver.take({ name: name.trim() }), 'Парсер не выдан'))) return;
    orderMessages.drop(key);
    toast.success('Парсер выдан');
    onDone();
  }

  return (
    <>
      <AppInput
        nested
        placeholder="Название парсера"
        autoCapitalize="sentences"
        value={name}
        onChangeText={change}
      />
      <AppButton
        title="Подтвердить выдачу"
        loading={deliver.isRunning}
        disabled={name.trim() === ''}
        onPress={() => void submit()}
      />
    </>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
});
