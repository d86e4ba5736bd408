// Shows what would have been sent. Messages are text from anywhere, so nothing of them is ever read as HTML here.
const element = (name, properties = {}, ...children) => {
  const node = Object.assign(document.createElement(name), properties);
  node.append(...children);
  return node;
};

const withLinks = (text) =>
  text
    .split(/(https?:\/\/\S+)/)
    .map((part, i) => (i % 2 ? element('a', { href: part, textContent: part, target: '_blank' }) : part));

const attachment = ({ name, type, data }) =>
  element('a', { className: 'file', href: `data:${type};base64,${data}`, download: name, textContent: name });

const card = ({ channel, to, subject, text, html, files = [], sentAt }) =>
  element(
    'article',
    { className: 'message' },
    element('h2', { textContent: subject }),
    element('p', {
      className: 'meta',
      textContent: `${channel === 'mail' ? 'E-mail' : 'Notification'} to ${to}, ${new Date(sentAt).toLocaleString()}`,
    }),
    html
      ? element('iframe', { srcdoc: html, sandbox: 'allow-popups allow-popups-to-escape-sandbox' })
      : element('p', { className: 'text' }, ...withLinks(text)),
    ...files.map(attachment),
  );

const refresh = async () => {
  const messages = await (await fetch('/outbox/messages')).json();
  const cards = messages.map(card);
  document.getElementById('messages').replaceChildren(...(cards.length ? cards : [element('p', {}, 'Nothing yet.')]));
};

refresh().catch(() => {
  document.getElementById('messages').textContent = 'The outbox could not be loaded.';
});
