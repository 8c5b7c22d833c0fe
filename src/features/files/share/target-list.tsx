import { type ReactNode, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState } from '@/core/query/load-state';
import { GroupAvatar } from '@/features/people/avatars/group-avatar';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { useAnewFor } from '@/features/people/members.data';
import { keepsWriting } from '@/platform/text-field';
import { color, Pressable, SearchField, SortedRow, SortsItself, space, spoken, Text, useFromTop } from '@/ui';
import { filterTargets, type SendTarget } from './targets';

const FACE = 36;

export const TargetFace = ({ target }: { target: SendTarget }) =>
  target.kind === 'group' ? (
    <GroupAvatar title={target.name} members={target.members} size={FACE} />
  ) : (
    <PersonAvatar employeeId={target.employeeId} name={target.name} size={FACE} />
  );

export type TargetListProps = {
  /** Undefined while they are on their way. */
  targets: readonly SendTarget[] | undefined;
  /** What they are waited for with. */
  query: Parameters<typeof LoadState>[0]['query'];
  placeholder: string;
  /** Said when the search finds nobody. */
  nobody: string;
  /** What a press does, such as "转发给". */
  verb: string;
  /** Stand above the first target of each kind, when there are both. */
  headings?: Record<SendTarget['kind'], string>;
  header?: ReactNode;
  onPick: (target: SendTarget) => void;
};

/** People and groups to choose one from. */
export function TargetList(props: TargetListProps) {
  const { targets, query, placeholder, nobody, verb, headings, header, onPick } = props;
  const [search, setSearch] = useState('');
  const list = useFromTop(search);
  const found = filterTargets(targets ?? [], search);
  useHitsAloud(search, targets ? found.length : null);
  useAnewFor(targets !== undefined && !found.length);
  const hasBoth = new Set(found.map(({ kind }) => kind)).size > 1;
  return (
    <>
      <View style={styles.top}>
        {header}
        <SearchField muted value={search} onChangeText={setSearch} placeholder={placeholder} />
      </View>
      {targets ? (
        <SortsItself order={found.map(({ key }) => key)} wanted={search}>
          <FlatList
            ref={list}
            data={found}
            keyExtractor={({ key }) => key}
            renderItem={({ item, index }) => (
              <>
                {headings && hasBoth && item.kind !== found[index - 1]?.kind && (
                  <Text variant="label" tone="tertiary" role="heading" style={styles.heading}>
                    {headings[item.kind]}
                  </Text>
                )}
                <SortedRow id={item.key}>
                  <TargetRow target={item} verb={verb} onPress={() => onPick(item)} />
                </SortedRow>
              </>
            )}
            ListEmptyComponent={
              <Text tone="tertiary" style={styles.nobody}>
                {nobody}
              </Text>
            }
            {...keepsWriting}
            style={styles.list}
          />
        </SortsItself>
      ) : (
        <LoadState query={query} />
      )}
    </>
  );
}

type TargetRowProps = { target: SendTarget; verb: string; onPress: () => void };

function TargetRow({ target, verb, onPress }: TargetRowProps) {
  return (
    <Pressable
      role="button"
      aria-label={spoken(`${verb} ${target.name}`, target.meta)}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <TargetFace target={target} />
      <View style={styles.texts}>
        <Text variant="listTitle" numberOfLines={1}>
          {target.name}
        </Text>
        {target.meta ? (
          <Text variant="label" tone="tertiary" numberOfLines={1}>
            {target.meta}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  top: { gap: space.m, paddingHorizontal: space.gutter, paddingBottom: space.m },
  list: { flex: 1 },
  heading: { paddingHorizontal: space.gutter, paddingTop: space.l, paddingBottom: space.xs },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l, minHeight: 56, paddingHorizontal: space.gutter },
  pressed: { backgroundColor: color.bgHover },
  texts: { flex: 1, minWidth: 0 },
  nobody: { padding: space.xxl, textAlign: 'center' },
});
