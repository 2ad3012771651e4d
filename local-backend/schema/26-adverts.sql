-- Candy for watched ads and completed missions. Only a signed callback from the ad network's server grants it. Our own
-- short films have no such server: a request of the viewer grants it, but not before the film can have ended.

-- A reward is created before the ad is shown.
create table ad_rewards (
  id uuid primary key default gen_random_uuid(),
  reference_type text not null check (reference_type in ('PANGLE_CLAIM', 'ADMOB_CLAIM', 'INTERNAL_IMPRESSION')),
  user_id uuid not null references user_profiles,
  client_request_id uuid,
  state text not null default 'PENDING' check (state in ('PENDING', 'GRANTED', 'DENIED')),
  operation_id uuid references candy_operations,                             -- that granted the candy
  length interval not null default '0',                                      -- of a short film, else 0
  created_at timestamptz not null default clock_timestamp(),
  expires_at timestamptz not null default clock_timestamp() + interval '1 hour',
  settled_at timestamptz,
  acknowledged_at timestamptz,                                               -- when the application showed the result
  visited_at timestamptz,                                                    -- when the user followed the ad's link
  unique (user_id, client_request_id)
);
create index on ad_rewards (user_id, reference_type, settled_at);

-- The primary key is the network's idempotency key: networks repeat callbacks.
create table mission_rewards (
  network text not null,
  transaction text not null,                                                 -- its id at the network
  user_id uuid not null references user_profiles,
  operation_id uuid not null references candy_operations,
  created_at timestamptz not null default clock_timestamp(),
  primary key (network, transaction)
);

-- How many ads of a type the user has watched, and when they may watch the next one: now if `next_at` is null.
create function server.ad_quota(
  p_user uuid, p_type text, out hourly int, out daily int, out hourly_limit int, out daily_limit int,
  out next_at timestamptz
) language plpgsql as $$
declare
  watched timestamptz[];
begin
  hourly_limit := 10;
  daily_limit := 120;
  select coalesce(array_agg(settled_at order by settled_at desc), '{}'),
    count(*) filter (where settled_at > clock_timestamp() - interval '1 hour'), count(*)
  into watched, hourly, daily from ad_rewards
  where user_id = p_user and reference_type = p_type and state = 'GRANTED'
    and settled_at > clock_timestamp() - interval '1 day';
  if hourly >= hourly_limit then next_at := watched[hourly_limit] + interval '1 hour'; end if;
  if daily >= daily_limit then next_at := greatest(next_at, watched[daily_limit] + interval '1 day'); end if;
end $$;

-- Idempotent: a repeated `p_request` returns the same reward.
create function server.create_ad_reward(
  p_user uuid, p_type text, p_request uuid default null, p_length interval default '0'
) returns ad_rewards language plpgsql as $$
declare
  reward ad_rewards;
begin
  perform server.lock_member(p_user);
  select * into reward from ad_rewards where user_id = p_user and client_request_id = p_request;
  if found then return reward; end if;
  if (select next_at from server.ad_quota(p_user, p_type)) is not null then raise 'RATE_LIMITED'; end if;
  insert into ad_rewards (reference_type, user_id, client_request_id, length)
    values (p_type, p_user, p_request, p_length) returning * into reward;
  return reward;
end $$;

-- The result of a reward as JSON, by the application's contract. The wallet must be locked.
create function server.ad_reward_status(p_reward ad_rewards) returns jsonb language sql as $$
  select jsonb_build_object(
    'reference', jsonb_build_object('type', p_reward.reference_type, 'id', p_reward.id),
    'state', case when p_reward.state = 'PENDING' and p_reward.expires_at < now() then 'EXPIRED' else p_reward.state end,
    'grant', (
      select jsonb_build_object('id', grant_id, 'currency', currency, 'amount', delta::text,
        'granted_at', created_at, 'expires_at', expires_at)
      from candy_ledger where operation_id = p_reward.operation_id),
    'wallet', server.wallet_snapshot(p_reward.user_id),
    'snapshot_at', clock_timestamp())
$$;

-- Grants or denies a pending reward. Idempotent: later calls return the first result. Checks the quota again, because a
-- user can have any number of pending rewards.
create function server.settle_ad_reward(p_id uuid, p_state text) returns jsonb language plpgsql as $$
declare
  reward ad_rewards;
  operation uuid;
begin
  select * into strict reward from ad_rewards where id = p_id;
  perform server.lock_member(reward.user_id);
  if reward.created_at + reward.length - interval '1 second' > clock_timestamp() then
    raise 'TOO_EARLY' using errcode = 'PT425', detail = 'The film cannot have ended yet';
  end if;
  if (select next_at from server.ad_quota(reward.user_id, reward.reference_type)) is not null then
    p_state := 'DENIED';
  end if;
  update ad_rewards set state = p_state, settled_at = clock_timestamp()
  where id = p_id and state = 'PENDING' and expires_at > clock_timestamp();
  if found and p_state = 'GRANTED' then
    insert into candy_operations (user_id) values (reward.user_id) returning id into operation;
    perform server.grant_candy(reward.user_id, 'COTTON_CANDY', 1, 'GRANT', 'ADVERT', operation);
    update ad_rewards set operation_id = operation where id = p_id;
  end if;
  select * into reward from ad_rewards where id = p_id;
  return server.ad_reward_status(reward);
end $$;

-- Idempotent by the network's transaction id.
create function server.grant_mission_reward(p_network text, p_transaction text, p_user uuid, p_amount bigint) returns void
  language plpgsql as $$
declare
  operation uuid;
begin
  perform server.lock_member(p_user);
  if exists (select from mission_rewards where network = p_network and transaction = p_transaction) then return; end if;
  insert into candy_operations (user_id) values (p_user) returning id into operation;
  insert into mission_rewards (network, transaction, user_id, operation_id)
    values (p_network, p_transaction, p_user, operation);
  perform server.grant_candy(p_user, 'BONUS_STAR_CANDY', p_amount, 'GRANT', 'MISSION', operation);
end $$;

create function server.find_own_ad_reward(p_type text, p_id text) returns ad_rewards language plpgsql as $$
declare
  reward ad_rewards;
begin
  if auth.uid() is null then raise 'WALLET_UNAUTHENTICATED'; end if;
  select * into reward from ad_rewards
  where id::text = lower(p_id) and reference_type = p_type and user_id = auth.uid();
  if not found then raise 'There is no such reward' using errcode = 'PT404'; end if;
  return reward;
end $$;

create function get_ad_reward_status(p_reference_type text, p_reference_id text) returns jsonb
  language plpgsql security definer set search_path = public as $$
begin
  perform server.find_own_ad_reward(p_reference_type, p_reference_id);
  perform server.lock_wallet(auth.uid());
  return server.ad_reward_status(server.find_own_ad_reward(p_reference_type, p_reference_id));
end $$;

create function acknowledge_ad_reward(p_reference_type text, p_reference_id text) returns void
  language plpgsql security definer set search_path = public as $$
begin
  update ad_rewards set acknowledged_at = coalesce(acknowledged_at, now())
  where id = (server.find_own_ad_reward(p_reference_type, p_reference_id)).id;
end $$;
