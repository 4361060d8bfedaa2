import type { ComponentType } from 'react';
import type { GarageUpdate } from '@/records/posts/garage';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { OrdAdFields } from '../ads/OrdAdFields';
import { AD_NOTICE } from '../story/storyTarget';
import { confirmAdminSignature } from './confirmAdminSignature';
import type { OptionProps, OptionsEnv } from './OptionProps';
import { WatermarkText } from './WatermarkText';

type SwitchOption = {
  label: string;
  topic?: HelpTopic;
  /** Asks for confirmation before it is switched on. */
  confirm?: (onAgreed: () => void, env?: OptionsEnv) => void;
  /** Why it can't be switched on for this post, if so. */
  refuse?: (post: GarageUpdate) => string | false | undefined;
  isOffered?: (env: OptionsEnv) => boolean;
  /** By default the value of its field. */
  isOn?: (post: GarageUpdate, env: OptionsEnv) => boolean;
  /** What else it asks for; shown below the switch while it is on. */
  Form?: ComponentType<OptionProps>;
  /** Says that it is on while the options are folded; the label by default. */
  summary?: string;
  /** The fields that are reset when the user hides the option in the composer; by default its own. */
  fields?: (keyof GarageUpdate)[];
  /** Shown after that. */
  cleared?: string;
};

/** The options of a post that are on or off, by the field of its record. */
const switches = {
  signed: {
    label: 'Подпись админа',
    confirm: confirmAdminSignature,
    cleared: 'Подпись админа отключена',
  },
  is_ad: {
    label: 'Реклама',
    topic: 'garage_ad',
    refuse: ({ story_only }) => story_only && AD_NOTICE,
    isOffered: ({ adsAllowed }) => adsAllowed,
    Form: OrdAdFields,
    cleared: 'Реклама отключена',
  },
  close_comments: {
    label: 'Закрыть комментарии',
    summary: 'Комментарии закрыты',
    cleared: 'Закрытие комментариев отключено',
  },
  mute_notifications: {
    label: 'Без уведомлений',
    topic: 'post_mute_notifications',
    cleared: 'Уведомления включены',
  },
  replace_previous: {
    label: 'На стене только последний пост серии',
    topic: 'post_replace_previous',
    isOffered: ({ canReplacePrevious }) => canReplacePrevious,
  },
  watermark_enabled: {
    label: 'Водяной знак',
    topic: 'post_watermark',
    isOn: ({ watermark_enabled }, { watermark }) => watermark_enabled ?? watermark.enabled,
    Form: WatermarkText,
    summary: '',
    fields: ['watermark_enabled', 'watermark_text'],
    cleared: 'Водяной знак — как в Настройках',
  },
} satisfies Partial<Record<keyof GarageUpdate, SwitchOption>>;

export type SwitchKey = keyof typeof switches;
export const postSwitches: Record<SwitchKey, SwitchOption> = switches;

/** The options of the composer, in their order. */
export const newPostOptions = [
  'timer',
  'copyright',
  'story',
  'is_ad',
  'close_comments',
  'auto_comment',
  'mute_notifications',
  'signed',
  'watermark_enabled',
  'geo',
] as const;

/** The options in the editor of a stored post, in their order. */
export const storedPostOptions = [
  'source',
  'signed',
  'watermark_enabled',
  'close_comments',
  'auto_comment',
  'is_ad',
  'story',
  'replace_previous',
  'mute_notifications',
  'photo_layout',
  'copyright',
  'geo',
] as const;

/** A story without a post has only these. */
export const storyOptions: readonly PostOption[] = ['timer', 'story', 'is_ad'];

export type NewPostOption = (typeof newPostOptions)[number];
export type PostOption = NewPostOption | (typeof storedPostOptions)[number];
/** The options that each editor draws itself. */
export type OwnOption = Exclude<PostOption, SwitchKey>;

export const isSwitch = <Option extends PostOption>(option: Option): option is Option & SwitchKey =>
  option in postSwitches;

export const isOffered = (option: PostOption, env: OptionsEnv): boolean =>
  option === 'timer'
    ? env.canPublish || !env.profileLoaded
    : !isSwitch(option) || (postSwitches[option].isOffered?.(env) ?? true);
