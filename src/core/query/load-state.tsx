import { Stack } from 'expo-router';
import { errorMessage } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { t } from '@/i18n/locale';
import { Empty, ErrorState, Loading, useWindowOnScreen } from '@/ui';
import { isWhole, type ListRead } from './stored-part';

export type Load = {
  error: unknown;
  refetch: () => unknown;
  /** Something else shows for what is still to come. */
  isStandIn?: boolean;
};

export type LoadStateProps = {
  /** What is read, or all that the screen is made of. */
  query: Load | readonly Load[];
  /** Said when the object is gone, or not for this person. */
  missing?: string;
  /** Says what can't be read, above the reason. */
  failed?: string;
};

/** Stands in for what is still to come, or says why it doesn't. */
export function LoadState({ query, missing, failed }: LoadStateProps) {
  const loads = [query].flat();
  const errors = loads.flatMap(({ error }) => error ?? []);
  if (!errors.length) return <Loading />;
  if (missing && errors.some(isMissing)) return <Empty title={missing} />;
  const reason = errorMessage(errors[0], t('加载失败，请稍后重试'));
  const retry = () => {
    for (const { refetch } of loads) void refetch();
  };
  if (!failed) return <ErrorState message={reason} onRetry={retry} />;
  return <Empty title={failed} body={reason} action={{ label: t('重试'), onPress: retry }} />;
}

/** Says below what stands in for an object why that itself can't be read. */
export const ReadFailure = ({ query }: { query: Load }) =>
  query.isStandIn && query.error ? <LoadState query={query} /> : null;

/** Says at the end of a list of which more may be there why that can't be read. */
export const RestFailure = ({ query }: { query: Load & ListRead }) =>
  query.data?.length && !isWhole(query) ? <ReadFailure query={{ ...query, isStandIn: true }} /> : null;

/** `LoadState` for a whole page, whose header then no longer offers what could be done a moment ago. */
export const PageState = (props: LoadStateProps) => (
  <>
    <Stack.Screen options={{ headerRight: undefined }} />
    <LoadState {...props} />
  </>
);

/** An object as it was last read, unless the site has said that it is gone: the device may still hold it. */
export const shownOf = <Item,>({ data, error }: { data: Item | undefined; error: unknown }): Item | undefined =>
  isMissing(error) ? undefined : data;

/** The same for what lies below a sheet as well, in which somebody may be writing: it goes when that is closed. */
export function useShown<Item>(query: { data: Item | undefined; error: unknown }): Item | undefined {
  const isInUse = useWindowOnScreen();
  return isInUse ? query.data : shownOf(query);
}

/** A list as it was last read. Of one that was empty then, and can't be read again, nobody knows what has come since. */
export const shownList = <Item,>({ data, error }: { data: Item[] | undefined; error: unknown }): Item[] | undefined =>
  data?.length || !error ? data : undefined;
