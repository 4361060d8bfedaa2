import { useEffect, useRef, useState } from 'react';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import type { PostContent, StepBack, UndoStep } from '@/drafts/stepBack';
import {
  describeRemovedAttachments,
  isGroupBound,
  stripGroupBoundAttachments,
} from '@/post/group/groupBoundAttachments';
import type { PostAttachment } from '@/records/posts/postFields';
import { AI_TEXT_MAX, type AIAction } from '@/records/settings/ai';
import { isScriptAction, type ScriptAction } from '@/text/tools/presetButtons';
import { pressScriptButton } from '@/text/tools/pressScriptButton';
import { useScriptContextRef } from '@/text/tools/useScriptContextRef';
import { groupDigits, pluralize } from '@/ui/format/formatNumber';
import type { DraftText } from './createDraftText';
import { useAI } from './useAI';

export type ToolAction = ScriptAction | AIAction;

/** The attachments of the post that the text belongs to. */
export type TextMedia = {
  attachments: PostAttachment[];
  onChange: (attachments: PostAttachment[]) => void;
};

/** Keeps the post from being saved while the work runs. */
export type WhileBusy = (work: () => Promise<void>) => Promise<void>;

/** The actions of the toolbar under a post's text, with an undo. */
export function useTextTools(
  text: DraftText,
  groupId: string | null,
  media?: TextMedia,
  isEditable = true,
  stepBack?: StepBack,
  whileBusy: WhileBusy = (work) => work(),
) {
  const context = useScriptContextRef(groupId);
  /** False once the editor has closed or the post is published: then the result of a tool is dropped. */
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = isEditable;
    return () => {
      isOpen.current = false;
    };
  }, [isEditable]);
  /** The latest first. All tools share one step; clearing the text and applying a template add their own. */
  const [undoSteps, setUndoSteps] = useState<readonly UndoStep[]>(() => {
    const kept = stepBack?.read();
    return kept ? [kept] : [];
  });
  useEffect(() => stepBack?.save(undoSteps[0]), [stepBack, undoSteps]);
  const [aiError, setAiError] = useState<string | null>(null);

  function applyTool(after: string, before: string) {
    setUndoSteps((steps) => {
      const [kept, ...others] = steps;
      if (!kept || kept.isRedo) {
        return [{ to: { text: before }, from: { text: after }, groupId }, ...steps];
      }
      const shared = { ...kept, from: { ...kept.from, text: after } };
      if (kept.from.text === before) return [shared, ...others];
      // The user has typed since the last tool. Undoing both drops his words, so a second press restores them.
      const typed = { to: { text: before }, from: { text: kept.to.text }, isRedo: true, groupId };
      return [shared, typed, ...others];
    });
    text.edit(after);
  }

  const ai = useAI({
    onSuccess(result, task) {
      if (!isOpen.current) return;
      if (text.read() !== task.text) toast.info('Текст изменился, нажмите ещё раз');
      else if (result === task.text) toast.info('Менять нечего');
      else applyTool(result, task.text);
    },
    onError: setAiError,
  });

  function press(action: ToolAction, customPrompt?: string) {
    const before = text.read();
    if (ai.isPending || (action !== 'custom' && !before.trim())) return;
    setAiError(null);
    if (isScriptAction(action)) {
      const editor = { readText: text.read, changeText: applyTool, isOpen: () => isOpen.current };
      const run = () => pressScriptButton(action, editor, context.current);
      // The others are done at once.
      void (action === 'vk_mentions' ? whileBusy(run) : run());
    } else if (before.length > AI_TEXT_MAX) {
      const tooMany = before.length - AI_TEXT_MAX;
      const signs = pluralize(tooMany, 'знак', 'знака', 'знаков');
      setAiError(`ИИ принимает не больше ${groupDigits(AI_TEXT_MAX)} знаков: уберите ${signs}`);
    } else {
      void whileBusy(() => ai.run({ text: before, action, customPrompt }));
    }
  }

  function apply({ text: next, attachments }: PostContent) {
    setAiError(null);
    text.edit(next);
    if (attachments) media?.onChange(attachments);
  }

  /** The current values of the parts that `next` replaces. */
  const readReplaced = (next: PostContent): PostContent => ({
    text: text.read(),
    ...(next.attachments && { attachments: media?.attachments }),
  });

  /** Polls and goods stay behind if the post has moved to another community since. */
  function restorable({ to, groupId: before }: UndoStep): PostContent {
    if (!to.attachments || !before || !groupId || before === groupId) return to;
    const { kept, removed } = stripGroupBoundAttachments(to.attachments);
    const notice = describeRemovedAttachments(removed);
    if (notice) toast.info(notice);
    return { ...to, attachments: kept };
  }

  function revert() {
    const [step, ...others] = undoSteps;
    if (!step) return;
    const left = readReplaced(step.to);
    const next = withAdded(restorable(step), left, step.from);
    const back = { to: left, from: next, isRedo: true, groupId };
    // If the user has typed after the tool, his text gets an undo step of its own.
    if (!isDeepEqual(left, step.from)) setUndoSteps([back, ...others]);
    // So does the text that one press has restored and the next replaces.
    else setUndoSteps(step.isRedo ? [...others, back] : others);
    apply(next);
  }

  function replaceContent(next: PostContent) {
    setUndoSteps([{ to: readReplaced(next), from: next, groupId }, ...undoSteps]);
    apply(next);
  }

  return {
    press,
    revert,
    clear: () => replaceContent({ text: '' }),
    /** Replaces the text, and the attachments if the template has any. */
    applyTemplate: ({ text: next, attachments }: Required<PostContent>) =>
      replaceContent(
        attachments.length > 0 && media ? { text: next, attachments } : { text: next },
      ),
    canRevert: undoSteps.length > 0,
    isAiRunning: ai.isPending,
    stopAi: ai.stop,
    aiError,
  };
}

/** Keeps what was attached since the template was applied, such as an upload that has finished only then. */
function withAdded(content: PostContent, now: PostContent, template: PostContent): PostContent {
  if (!content.attachments) return content;
  const isOfTemplate = (each: PostAttachment) =>
    template.attachments?.some((known) => isDeepEqual(known, each));
  // VK allows one poll and one product in a post.
  const isSecond = (each: PostAttachment) =>
    isGroupBound(each) && content.attachments?.some(({ type }) => type === each.type);
  const added = now.attachments?.filter((each) => !isOfTemplate(each) && !isSecond(each)) ?? [];
  return { ...content, attachments: [...content.attachments, ...added] };
}
