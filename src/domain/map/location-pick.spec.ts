/*
 * Checks the query that `directionTo` builds by parsing it back into its parameters.
 */
import { directionTo } from './location-pick';

test('the address of a route names this application, and no value in it can add a parameter', () => {
  const way = directionTo(
    { longitude: 114.5, latitude: 38.04 },
    { longitude: '114.52', latitude: '38.05', city: '石家庄市&mode=walking' },
    'dealer.sales',
  );
  // An unencoded `&` in the city would yield a second `mode`, and `fromEntries` would keep that
  // later one, walking.
  expect(Object.fromEntries(new URLSearchParams(way.replace('/direction?', '')))).toEqual({
    origin: '38.04,114.5',
    destination: '38.05,114.52',
    mode: 'driving',
    region: '石家庄市&mode=walking',
    output: 'html',
    src: 'dealer.sales',
  });
});
