type Read<Data> = { data: Data | undefined; error: unknown; refetch: () => Promise<unknown> };

/**
 * Lets what is known from elsewhere, such as a list, stand in for an object until that has been read. The library's own
 * placeholders would go as soon as the read has failed.
 */
export const withStandIn = <Data>({ data, error, refetch }: Read<Data>, find: () => Data | undefined) => ({
  data: data ?? find(),
  isStandIn: data === undefined,
  error,
  refetch,
});
