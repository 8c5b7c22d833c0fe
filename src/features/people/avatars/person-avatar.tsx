import { usePictureSource } from '@/core/pictures/picture-source';
import { Avatar } from '@/ui';
import { personPicturePath, usePersonAvatarFileId } from '../avatars.data';
import { SIZE } from './avatar-shape';
import { RoundPicture } from './round-picture';

type PersonAvatarProps = {
  employeeId: string | null | undefined;
  /** Null means that there is no photo; left out, it is looked up. */
  fileId?: string | null;
  name: string | null | undefined;
  size?: number;
};

/** A colleague's photo, or the initial of the name. */
export function PersonAvatar(props: PersonAvatarProps) {
  // Most callers know the file. A list of rows is drawn sooner when none of them looks it up.
  if (props.fileId === undefined) return <LookedUpPhoto {...props} />;
  return props.fileId ? <Photo {...props} fileId={props.fileId} /> : <Initial {...props} />;
}

function LookedUpPhoto(props: PersonAvatarProps) {
  const fileId = usePersonAvatarFileId(props.employeeId);
  return fileId ? <Photo {...props} fileId={fileId} /> : <Initial {...props} />;
}

const Initial = ({ name, size = SIZE }: Pick<PersonAvatarProps, 'name' | 'size'>) => <Avatar name={name} size={size} />;

function Photo({ employeeId, fileId, name, size = SIZE }: PersonAvatarProps & { fileId: string }) {
  const source = usePictureSource(personPicturePath(employeeId, fileId), `employee-avatar:${fileId}`);
  return <RoundPicture source={source} size={size} fallback={<Initial name={name} size={size} />} />;
}
