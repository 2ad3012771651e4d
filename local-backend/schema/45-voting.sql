-- Casting a vote is one transaction, which spends the candy and adds the votes. To reject a vote, a function raises the
-- reason as an error, such as 'no_vote'. functions/voting/cast-vote.ts maps it to a response.

-- Returns a vote if it is open and has this candidate, and raises an error otherwise. With `p_is_admin` it may also be
-- before its start or after its end, so that admins can test it. Super admins who are not admins cannot.
create function server.find_open_vote(p_vote bigint, p_item bigint, p_is_admin boolean default false) returns vote
  language plpgsql as $$
declare
  poll vote;
begin
  select * into poll from vote where id = p_vote and deleted_at is null and visible_at <= clock_timestamp();
  if not found then raise 'no_vote'; end if;
  if poll.start_at > clock_timestamp() and not p_is_admin then raise 'not_started'; end if;
  if poll.stop_at <= clock_timestamp() and not p_is_admin then raise 'ended'; end if;
  if not exists (select from vote_item where id = p_item and vote_id = p_vote and deleted_at is null) then
    raise 'no_candidate';
  end if;
  return poll;
end $$;

-- Adds votes to the total of a candidate: `p_amount` is their number, `p_usage` the candy that was spent on them.
create function server.add_votes(
  p_user uuid, p_vote bigint, p_item bigint, p_amount bigint, p_usage jsonb, p_operation uuid
) returns jsonb language plpgsql as $$
declare
  pick vote_pick;
  total bigint;
begin
  -- Concurrent voters wait for this row until the transaction ends, so it is updated as late as possible.
  update vote_item set
    vote_total = coalesce(vote_total, 0) + p_amount,
    star_candy_total = coalesce(star_candy_total, 0) + (p_usage ->> 'STAR_CANDY')::bigint,
    star_candy_bonus_total = coalesce(star_candy_bonus_total, 0) + (p_usage ->> 'BONUS_STAR_CANDY')::bigint
  where id = p_item and deleted_at is null returning vote_total into total;
  if not found then raise 'no_candidate'; end if;

  insert into vote_pick (
    user_id, vote_id, vote_item_id, operation_id, amount, star_candy_usage, star_candy_bonus_usage, cotton_candy_usage
  ) values (
    p_user, p_vote, p_item, p_operation, p_amount,
    (p_usage ->> 'STAR_CANDY')::bigint, (p_usage ->> 'BONUS_STAR_CANDY')::bigint, (p_usage ->> 'COTTON_CANDY')::bigint
  ) returning * into pick;
  return jsonb_build_object(
    'votePickId', pick.id, 'updatedVoteTotal', total, 'addedVoteTotal', p_amount, 'updatedAt', pick.updated_at);
end $$;

-- Idempotent if the caller sends a request id: a repeated vote is charged once.
create function server.cast_vote(
  p_user uuid, p_vote bigint, p_item bigint, p_amount bigint, p_currencies text[], p_request_id text default null
) returns jsonb language plpgsql as $$
declare
  requested jsonb := jsonb_build_object('vote', p_vote, 'item', p_item, 'amount', p_amount);
  previous candy_operations;
  poll vote;
  operation uuid;
  usage jsonb;
  result jsonb;
begin
  perform server.lock_member(p_user);                                        -- a repeated request waits here for the first

  select * into previous from candy_operations where user_id = p_user and request_id = p_request_id;
  if found then
    -- Ignores the currencies, which only older rows contain: the server may choose others for a retry.
    if previous.request - 'currencies' <> requested then raise 'request_id_taken'; end if;
    return previous.answer || jsonb_build_object('replayed', true, 'wallet', server.wallet_snapshot(p_user));
  end if;

  poll := server.find_open_vote(p_vote, p_item);
  if lower(trim(poll.partner)) = 'orza' then raise 'partner_vote'; end if;   -- see cast_partner_vote

  insert into candy_operations (user_id, request_id, request) values (p_user, p_request_id, requested)
    returning id into operation;
  usage := server.spend_candy(p_user, p_amount, p_currencies, operation, 'VOTE');
  result := server.add_votes(p_user, p_vote, p_item, p_amount, usage, operation) || jsonb_build_object(
    'operation_id', operation, 'replayed', false,
    'usage', jsonb_build_object(
      'cotton_candy_usage', usage ->> 'COTTON_CANDY',
      'star_candy_bonus_usage', usage ->> 'BONUS_STAR_CANDY',
      'star_candy_usage', usage ->> 'STAR_CANDY'));
  update candy_operations set answer = result where id = operation;
  return result || jsonb_build_object('wallet', server.wallet_snapshot(p_user));
end $$;

-- The number of bonus votes that the user has cast in a partner's vote since midnight in Korea.
create function server.bonus_votes_today(p_user uuid, p_vote bigint) returns bigint language sql as $$
  select coalesce(sum(star_candy_bonus_usage), 0)::bigint from vote_pick
  where user_id = p_user and vote_id = p_vote
    and created_at >= date_trunc('day', clock_timestamp(), 'Asia/Seoul')
$$;

-- In a vote of the partner, one vote costs 30 star candy. Up to five a day can be paid with one bonus star candy each.
create function server.cast_partner_vote(
  p_user uuid, p_vote bigint, p_item bigint, p_amount bigint, p_star bigint, p_bonus bigint
) returns jsonb language plpgsql as $$
declare
  poll vote;
  operation uuid;
  usage jsonb;
  result jsonb;
begin
  perform server.lock_member(p_user);                                        -- or two devices could exceed the limit
  poll := server.find_open_vote(p_vote, p_item, (select is_admin from user_profiles where id = p_user));
  if lower(trim(poll.partner)) is distinct from 'orza' then raise 'no_partner_vote'; end if;
  if p_bonus > 0 and server.bonus_votes_today(p_user, p_vote) + p_bonus > 5 then raise 'daily_limit'; end if;
  if p_star <> 30 * (p_amount - p_bonus) then raise 'wrong_price'; end if;

  insert into candy_operations (user_id) values (p_user) returning id into operation;
  usage := server.spend_candy(p_user, p_star, '{STAR_CANDY}', operation, 'VOTE')
    || jsonb_build_object('BONUS_STAR_CANDY',
      server.spend_candy(p_user, p_bonus, '{BONUS_STAR_CANDY}', operation, 'VOTE') -> 'BONUS_STAR_CANDY');
  result := server.add_votes(p_user, p_vote, p_item, p_amount, usage, operation);
  return result || jsonb_build_object('existingVoteTotal', (result ->> 'updatedVoteTotal')::bigint - p_amount);
end $$;
