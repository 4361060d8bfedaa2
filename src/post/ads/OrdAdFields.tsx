/*
 * Draws the form with the details that an advertisement needs. The values live in the post, not
 * here: fields get it through the props and report changes through callbacks. Self-promotion takes
 * the advertiser's block away. With `onSave` there is also a button, which checks the texts and
 * then sends the whole set at once; without it the form has no save of its own, and the footer
 * says so in other words.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { Labelled } from '@/ui/form/Labelled';
import { pickerToDatePart } from '@/ui/format/scheduleDates';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { OptionProps } from '../options/OptionProps';
import { PickerField } from '../options/PickerField';
import { KktuField } from './KktuField';
import { OrdExternalLinks } from './OrdExternalLinks';
import { OrdTextField } from './OrdTextField';
import {
  findOrdTextProblem,
  ORD_DISABLED_HINT,
  ORD_EDITABLE_KEYS,
  TEAM_ORD_DISABLED_HINT,
  trimOrdTexts,
} from './ordDraftFields';
import { PlacementEndFields } from './PlacementEndFields';
import { TargetUrlList } from './TargetUrlList';

const INTRO =
  'При получении erid RAZUDE передаёт в Яндекс ОРД креатив (текст, медиа, ККТУ и целевые ссылки), площадку и реквизиты сторон; для рекламы заказчика — также договор. Статистика и акт отправляются отдельно, их состояние — в ОРД-отчётах. Для саморекламы договор и акт не отправляются.';
/**
 * Shown while the post has no erid and `onSave` is given. Without `onSave` it is `DRAFT_FOOTER`,
 * and an erid, once there, replaces both.
 */
const STORED_FOOTER =
  '* — обязательно для erid. Поля также сохраняются автоматически при уходе из поля. Начало размещения = время публикации. erid будет получен из ОРД и подставлен в текст при публикации. Без него пост не опубликуется.';
const DRAFT_FOOTER =
  '* — нужно для публикации. Незаполненные реквизиты можно сохранить в Гараж. erid будет получен из ОРД при публикации; без него реклама не опубликуется.';

/**
 * "ip" is also the default, in `Advertiser` and in `save`; all three places must agree, or the
 * form would store another type than it shows.
 */
const ADVERTISER_TYPES = [
  { value: 'ip', label: 'ИП' },
  { value: 'fl', label: 'Физлицо' },
  { value: 'ul', label: 'Юрлицо' },
];

/** What the registry of ads must know about an advertisement. */
export function OrdAdFields(props: OptionProps) {
  const { post, env, onChange, onSave } = props;
  const { colors } = useAppTheme();
  // A missing or null value counts as someone else's ad, and the toggle below always reports a
  // real boolean.
  const isOwn = post.ord_self_promotion === true;
  return (
    <View style={[styles.form, { borderBottomColor: colors.sep }]}>
      <View style={styles.head}>
        <AppText variant="heading" accessibilityRole="header">
          Маркировка рекламы (ОРД)
        </AppText>
        <OrdExternalLinks vkPostId={post.vk_post_id} />
        <Note text={INTRO} />
        {!env.ordEnabled && (
          <AppText variant="note" tone="warn">
            {env.canSetUp ? ORD_DISABLED_HINT : TEAM_ORD_DISABLED_HINT}
          </AppText>
        )}
        <Note text={`Форма креатива (авто по вложениям): ${describeForm(post)}`} />
        <CheckRow
          label="Самореклама (свой товар, без договора)"
          checked={isOwn}
          showSeparator={false}
          onToggle={() => onChange({ ord_self_promotion: !isOwn })}
        />
      </View>
      <KktuField {...props} />
      {!isOwn && <Advertiser {...props} />}
      <TargetUrlList {...props} />
      <PlacementEndFields {...props} />
      {onSave && <SaveButton post={post} onSave={onSave} />}
      <Note text={post.erid ? `erid: ${post.erid}` : onSave ? STORED_FOOTER : DRAFT_FOOTER} />
    </View>
  );
}

/**
 * Mounted only for someone else's ad. Hiding it changes nothing in the post: the toggle reports
 * `ord_self_promotion` alone, so the advertiser's details aren't cleared by this form.
 */
function Advertiser(props: OptionProps) {
  const { post, onChange } = props;
  const { ord_contract_date: date } = post;
  return (
    <>
      <OrdTextField
        {...props}
        name="ord_advertiser_name"
        label="Рекламодатель (наименование/ФИО) *"
        placeholder="ИП Иванов Иван Иванович"
      />
      <OrdTextField
        {...props}
        name="ord_advertiser_inn"
        label="ИНН рекламодателя *"
        placeholder="1234567890"
        inputMode="numeric"
      />
      <Labelled label="Тип рекламодателя" gap={Spacing.xs}>
        <ChipChoice
          options={ADVERTISER_TYPES}
          chosen={post.ord_advertiser_type ?? 'ip'}
          onChoose={(type) => onChange({ ord_advertiser_type: type })}
        />
      </Labelled>
      <OrdTextField
        {...props}
        name="ord_contract_number"
        label="№ договора (необязательно)"
        placeholder="12/2026"
      />
      <Labelled label="Дата договора *" gap={Spacing.xs}>
        <View style={styles.line}>
          <PickerField
            label="Дата договора"
            value={date ?? ''}
            placeholder="Выбрать дату"
            mode="date"
            start={new Date(`${date}T00:00`)}
            onPick={(picked) => onChange({ ord_contract_date: pickerToDatePart(picked) })}
          />
        </View>
      </Labelled>
      <OrdTextField
        {...props}
        name="ord_contract_amount"
        label="Сумма договора, ₽ (необязательно)"
        placeholder="5000"
        inputMode="decimal"
      />
    </>
  );
}

/**
 * `onSave` is optional in the form's props but required here: the form draws this button only when
 * it has one.
 */
function SaveButton({ post, onSave }: Required<Pick<OptionProps, 'post' | 'onSave'>>) {
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // Blurs a field that is being typed into, which on Android a press doesn't do.
    Keyboard.dismiss();
    // A problem ends the save before anything is sent and before the button shows its loading
    // state; the text returned is the message for the user.
    const problem = findOrdTextProblem(post);
    if (problem) return toast.error(problem);
    setIsSaving(true);
    // Collects every editable key, with null for those that the post lacks, so that an emptied
    // field is passed on too instead of being left out.
    const fields = Object.fromEntries(ORD_EDITABLE_KEYS.map((key) => [key, post[key] ?? null]));
    // The last two come after the spread in order to win over it. A type that was never chosen is
    // null in `fields`, but goes out as "ip", the one that the chips show as chosen.
    const stored = await onSave({
      ...trimOrdTexts(fields),
      ord_self_promotion: post.ord_self_promotion === true,
      ord_advertiser_type: post.ord_advertiser_type ?? 'ip',
    });
    // A falsy result means that nothing was stored; this button then only stops loading and leaves
    // out the success message.
    if (stored) toast.success('Реквизиты ОРД сохранены');
    setIsSaving(false);
  }

  return (
    <AppButton
      title="Сохранить реквизиты"
      variant="secondary"
      loading={isSaving}
      onPress={() => void save()}
    />
  );
}

/**
 * The order of these keys is the order of the names in the description; an attachment of any other
 * type isn't mentioned.
 */
const forms = { photo: 'фото', audio: 'аудио', video: 'видео' };

/**
 * Names each kind of media once, however many there are, and in the order of `forms`, not of the
 * attachments: a video followed by two photos gives "текст + фото + видео". A post without
 * attachments gives just "текст".
 */
function describeForm({ attachments = [] }: OptionProps['post']) {
  const media = Object.entries(forms).filter(([type]) =>
    attachments.some((each) => each.type === type),
  );
  return ['текст', ...media.map(([, name]) => name)].join(' + ');
}

/**
 * Selectable, so that the erid in the footer can be copied.
 */
const Note = ({ text }: { text: string }) => (
  <AppText variant="note" tone="sub" selectable>
    {text}
  </AppText>
);

/**
 * The colour of the border isn't here, because it depends on the theme, which is known only while
 * rendering.
 */
const styles = StyleSheet.create({
  form: {
    gap: Spacing.lg,
    paddingTop: Spacing.sm,
    paddingBottom: Spacing.lg,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  head: { gap: Spacing.sm },
  line: { flexDirection: 'row' },
});
