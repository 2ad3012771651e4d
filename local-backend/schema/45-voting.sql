-- A vote is one transaction: either everything below has happened or nothing has.
-- A refusal is raised under its reason; functions/voting tells the caller.
create function server.cast_vote(
  p_user uuid, p_vote bigint, p_item bigint, p_amount bigint, p_currencies text[], p_request_id text default null
) returns jsonb language plpgsql as $$
declare
  asked jsonb := jsonb_build_object('vote', p_vote, 'item', p_item, 'amount', p_amount, 'currencies', p_currencies);
  known candy_operations;
  poll vote;
  operation uuid;
  usage jsonb;
  pick vote_pick;
  total bigint;
  result jsonb;
begin
  perform server.lock_wallet(p_user);                                        -- a repeated request waits here for the first
  perform server.ensure_member(p_user);

  select * into known from candy_operations where user_id = p_user and request_id = p_request_id;
  if found then
    if known.request <> asked then raise 'request_id_taken'; end if;
    return known.answer || jsonb_build_object('replayed', true, 'wallet', server.wallet_snapshot(p_user));
  end if;

  select * into poll from vote where id = p_vote and deleted_at is null and visible_at <= clock_timestamp();
  if not found then raise 'no_vote'; end if;
  if poll.start_at > clock_timestamp() then raise 'not_started'; end if;
  if poll.stop_at <= clock_timestamp() then raise 'ended'; end if;
  if lower(trim(poll.partner)) = 'orza' then raise 'partner_vote'; end if;   -- its votes have a price of their own
  if not exists (select from vote_item where id = p_item and vote_id = p_vote and deleted_at is null) then
    raise 'no_candidate';
  end if;

  insert into candy_operations (user_id, request_id, request) values (p_user, p_request_id, asked)
    returning id into operation;
  usage := server.spend_candy(p_user, p_amount, p_currencies, operation, 'VOTE');

  -- Many people meet at this row, so it comes late.
  update vote_item set
    vote_total = coalesce(vote_total, 0) + p_amount,
    star_candy_total = coalesce(star_candy_total, 0) + (usage ->> 'STAR_CANDY')::bigint,
    star_candy_bonus_total = coalesce(star_candy_bonus_total, 0) + (usage ->> 'BONUS_STAR_CANDY')::bigint
  where id = p_item and deleted_at is null returning vote_total into total;
  if not found then raise 'no_candidate'; end if;

  insert into vote_pick (
    user_id, vote_id, vote_item_id, operation_id, amount, star_candy_usage, star_candy_bonus_usage, cotton_candy_usage
  ) values (
    p_user, p_vote, p_item, operation, p_amount,
    (usage ->> 'STAR_CANDY')::bigint, (usage ->> 'BONUS_STAR_CANDY')::bigint, (usage ->> 'COTTON_CANDY')::bigint
  ) returning * into pick;

  result := jsonb_build_object(
    'operation_id', operation, 'replayed', false, 'votePickId', pick.id,
    'updatedVoteTotal', total, 'addedVoteTotal', p_amount, 'updatedAt', pick.updated_at,
    'usage', jsonb_build_object(
      'cotton_candy_usage', usage ->> 'COTTON_CANDY',
      'star_candy_bonus_usage', usage ->> 'BONUS_STAR_CANDY',
      'star_candy_usage', usage ->> 'STAR_CANDY'));
  update candy_operations set answer = result where id = operation;
  return result || jsonb_build_object('wallet', server.wallet_snapshot(p_user));
end $$;
