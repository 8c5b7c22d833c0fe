import { useQueryClient } from '@tanstack/react-query';
import { underWay, useUnderWay } from '@/core/write/under-way';
import { t } from '@/i18n/locale';
import { pickSquarePicture } from '@/platform/file-pickers';
import { toast } from '@/ui';
import { AVATAR_MAX_BYTES, avatarFileName } from './profile-rules';
import { type PictureOwner, uploadPicture } from './settings.data';

/** Lets a new picture be chosen, and uploads it. */
export function usePicturePicker(owner: PictureOwner) {
  const client = useQueryClient();
  const place = `${owner}/picture`;
  const isUploading = useUnderWay(place) !== undefined;

  const pick = async () => {
    const picture = await pickSquarePicture().catch(() => void toast(t('操作失败'), 'error'));
    if (!picture) return;
    if ((picture.fileSize ?? 0) > AVATAR_MAX_BYTES) return toast(t('图片不能超过 10MB'), 'error');
    const name = avatarFileName(picture);
    if (!name) return toast(t('支持 JPG、PNG，不超过 10MB'), 'error');
    await underWay([place], 'upload', () => uploadPicture(client, owner, picture.uri, name));
  };
  return { pick, isUploading };
}
