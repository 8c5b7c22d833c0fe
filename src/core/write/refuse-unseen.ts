import { ErrorCodes } from '@/contracts/errors';
import { ApiError } from '@/core/http/client';
import { t } from '@/i18n/locale';

/** A text is replaced only by somebody who knows it: it may have been open for long. */
export function refuseUnseen(stored: string | null | undefined, known: readonly string[]) {
  if (known.includes(stored ?? '')) return;
  throw new ApiError(ErrorCodes.REVISION_CONFLICT, t('内容已被其他人修改，请查看最新内容后重试'), 409);
}
