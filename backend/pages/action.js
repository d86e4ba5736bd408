// Does what a link in an e-mail promises, for people who open it without the app.
const oobCode = new URLSearchParams(location.search).get('oobCode') ?? '';
const element = (id) => document.getElementById(id);

const done = {
  VERIFY_EMAIL: ['Address confirmed', 'You can go back to the app.'],
  VERIFY_AND_CHANGE_EMAIL: ['Address changed', 'Sign in with your new address from now on.'],
  RECOVER_EMAIL: ['Address restored', 'If you did not change it yourself, choose a new password too.'],
  PASSWORD_RESET: ['Password changed', 'Sign in with your new password.'],
};
const failures = {
  EXPIRED_OOB_CODE: 'This link is too old. Please ask for a new one.',
  INVALID_OOB_CODE: 'This link was already used, or is not complete.',
  WEAK_PASSWORD: 'The password needs at least 6 characters.',
  EMAIL_EXISTS: 'Another account uses this address by now.',
};

const show = (title, text) => {
  element('title').textContent = title;
  element('text').textContent = text;
};

const call = async (operation, body) => {
  const address = `/identitytoolkit.googleapis.com/v1/accounts:${operation}`;
  const response = await fetch(address, { method: 'POST', body: JSON.stringify({ oobCode, ...body }) });
  const answer = await response.json();
  if (!response.ok) throw new Error(answer.error.message.split(' : ')[0]);
  return answer;
};

const finish = (kind) => {
  show(...done[kind]);
  element('form').hidden = true;
  element('open').hidden = false;
};

const fail = (error) => show('That did not work', failures[error.message] ?? 'Please try again in a moment.');

const start = async () => {
  const { requestType, email } = await call('resetPassword');
  if (requestType !== 'PASSWORD_RESET') {
    await call('update');
    finish(requestType);
    return;
  }
  show('Choose a new password', `For ${email}`);
  element('form').hidden = false;
  element('form').addEventListener('submit', (event) => {
    event.preventDefault();
    call('resetPassword', { newPassword: element('password').value }).then(() => finish(requestType), fail);
  });
};

start().catch(fail);
