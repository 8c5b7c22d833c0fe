import { sentence } from './sentence';

/** The sentences of pending items about the social-media accounts of a space. */
export const CHANNEL_PENDING_COPY = {
  channel_account_relogin: sentence('{platformLabel}账号「{nickname}」{reason}，请重新扫码', { reason: '登录已过期' }),
  channel_account_restricted: sentence('{platformLabel}账号「{nickname}」{reason}，已暂停使用', {
    reason: '被平台限制',
  }),
  channel_login_risk: sentence('{startedByName} 想在「{projectName}」授权{platformLabel}账号，需要管理员确认平台风险'),
  channel_account_verify: sentence('{platformLabel}账号「{nickname}」发布前需要本人验证，请输入短信验证码'),
};
