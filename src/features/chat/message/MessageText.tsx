import { type GestureResponderEvent, Platform, StyleSheet } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import type { ChatMessage } from '@/domain/records/chat';
import { t } from '@/i18n';
import { phoneAddress, webAddress } from './links';
import type { MessageActions } from './messageActions';
import { splitText, type TextPart } from './textParts';

/** A message's text, with its links and phone numbers to tap. */
export const MessageText = ({ message, actions }: { message: ChatMessage; actions: MessageActions }) => (
  <Text>
    {splitText(message.messageData ?? '').map((part, index) =>
      part.type === 'plain' ? part.text : <Link key={index} {...part} actions={actions} />,
    )}
    {message.isEdited && <Text style={AppTheme.textExtraSmallMeta}>{` (${t('common:edited')})`}</Text>}
  </Text>
);

function Link({ type, text, actions }: TextPart & { actions: MessageActions }) {
  // A real anchor takes the keyboard and has the browser's menu.
  const anchor = Platform.OS === 'web' && { href: type === 'url' ? webAddress(text) : phoneAddress(text), dir: 'ltr' };
  const open = (event: GestureResponderEvent) => {
    if (anchor) event.preventDefault();
    (type === 'url' ? actions.handleUrlPress : actions.handlePhonePress)(text);
  };
  return (
    <Text role="link" {...anchor} onPress={open} style={styles.link}>
      {anchor ? text : `${LEFT_TO_RIGHT}${text}${END}`}
    </Text>
  );
}

/** Else the groups of a phone number would change places in an Arabic text. */
const [LEFT_TO_RIGHT, END] = ['\u2066', '\u2069'];

const styles = StyleSheet.create({ link: { color: colors.highlight, textDecorationLine: 'underline' } });
