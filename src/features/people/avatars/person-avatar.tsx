import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePictureSource } from '@/core/http/picture-source';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { Avatar, color } from '@/ui';
import { personPicturePath, usePersonAvatarFileId } from '../avatars.data';
import { circle, SIZE, shapes } from './avatar-shape';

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
  const [failed, setFailed] = useState<string | null>(null);
  useSocketReconnect(() => {
    // Taken back in the same moment, a failure would leave neither the photo nor the initial.
    if (failed) setFailed(null);
  });
  if (!source?.uri || failed === source.uri) return <Initial name={name} size={size} />;
  return (
    <View style={[shapes.clip, styles.human, circle(size)]}>
      <Image
        source={source}
        cachePolicy="disk"
        contentFit="cover"
        onError={() => setFailed(source.uri ?? null)}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({ human: { backgroundColor: color.avatarHuman } });
