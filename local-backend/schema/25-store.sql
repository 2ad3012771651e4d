-- Products, promotion campaigns and purchases.

create table products (
  id text primary key,                                                       -- STAR100; in the app stores star100
  price numeric not null,                                                    -- in US dollars
  star_candy bigint not null,
  star_candy_bonus bigint,
  description jsonb,
  start_at timestamptz not null,
  end_at timestamptz not null
);

-- Every purchase during a campaign is granted extra bonus candy. Campaigns run on certain weekdays in Korea.
create table promotion_campaigns (
  id uuid primary key default gen_random_uuid(),
  version_id uuid not null default gen_random_uuid(),                        -- changes with the terms
  code text not null,
  display_name jsonb not null,
  multiplier_tenths int not null check (multiplier_tenths between 11 and 30), -- 15: one and a half times as much
  repeat_iso_dows int[] not null default '{1,2,3,4,5,6,7}',
  start_at timestamptz not null,
  end_at timestamptz not null,
  check (start_at < end_at)
);

create function server.running_campaigns(p_at timestamptz) returns setof promotion_campaigns language sql stable as $$
  select * from promotion_campaigns
  where start_at <= p_at and p_at < end_at
    and extract(isodow from p_at at time zone 'Asia/Seoul') = any (repeat_iso_dows)
  order by start_at, id
$$;

-- Rounded down, but at least 1.
create function server.event_bonus(p_candy bigint, p_tenths int) returns bigint language sql immutable as
  $$ select greatest(p_candy * p_tenths / 10, p_candy + 1) - p_candy $$;

-- Credited orders of the app stores. The primary key ensures that an order is credited only once, and to one user.
create table purchases (
  order_id text primary key,
  user_id uuid not null references user_profiles,
  product_id text not null references products,
  platform text not null,
  revenue_usd numeric not null,
  operation_id uuid not null references candy_operations,
  created_at timestamptz not null default clock_timestamp()
);

-- Revenue, for operators only.
create function get_payment_breakdown(p_start timestamptz, p_end timestamptz, p_dimension text) returns jsonb
  language plpgsql stable security definer set search_path = public as $$
begin
  if not is_admin() then raise 'permission denied: payment.read' using errcode = '42501'; end if;
  if p_dimension not in ('platform', 'product') then
    raise 'Unknown dimension: %', p_dimension using errcode = '22023';
  end if;
  return (
    select coalesce(jsonb_agg(row order by revenue desc, key), '[]') from (
      select key, sum(revenue_usd) as revenue,
        jsonb_build_object('key', key, 'pay_cnt', count(*), 'revenue_usd', sum(revenue_usd)::text) as row
      from purchases, lateral (select case p_dimension when 'platform' then platform else product_id end as key) name
      where (p_start is null or created_at >= p_start) and (p_end is null or created_at < p_end)
      group by key
    ) sums
  );
end $$;

-- Credits an order that the app store has confirmed. Idempotent. To reject an order, it raises the
-- reason as an error, which functions/verify-receipt-v2.ts maps to a response.
create function server.settle_purchase(p_user uuid, p_platform text, p_order jsonb) returns jsonb
  language plpgsql as $$
declare
  order_number text := p_order ->> 'orderId';
  credited purchases;
  pack products;
  event promotion_campaigns;
  bonus bigint;
  event_bonus bigint := 0;
  operation uuid;
  result jsonb;
begin
  perform pg_advisory_xact_lock_shared(server.account_lock(p_user));
  perform server.make_profile(p_user);                                       -- without a row there is nothing to lock
  perform server.lock_wallet(p_user);                                        -- a repeated request waits here for the first
  select * into credited from purchases where order_id = order_number;
  if credited.user_id = p_user then
    select answer into result from candy_operations where id = credited.operation_id;
    return result || jsonb_build_object('replayed', true, 'wallet', server.wallet_snapshot(p_user));
  end if;
  if credited.user_id is not null then raise 'granted_to_another'; end if;
  if p_order ->> 'owner' <> p_user::text then raise 'paid_by_another'; end if;
  perform server.reject_withdrawn(p_user);
  -- Ignores `end_at`: the sale may have ended since the payment.
  select * into pack from products where lower(id) = lower(p_order ->> 'productId');
  if not found then raise 'no_product'; end if;

  insert into candy_operations (user_id) values (p_user) returning id into operation;
  insert into purchases (order_id, user_id, product_id, platform, revenue_usd, operation_id)
  values (order_number, p_user, pack.id, p_platform, pack.price, operation) on conflict do nothing;
  if not found then raise 'granted_to_another'; end if;                      -- by a concurrent request

  bonus := coalesce(pack.star_candy_bonus, 0);
  -- The campaign that was running at the time of payment.
  select * into event from server.running_campaigns((p_order ->> 'boughtAt')::timestamptz) limit 1;
  if found then event_bonus := server.event_bonus(pack.star_candy + bonus, event.multiplier_tenths); end if;
  perform server.grant_candy(p_user, 'STAR_CANDY', pack.star_candy, 'PURCHASE', 'STORE', operation, order_number);
  perform server.grant_candy(p_user, 'BONUS_STAR_CANDY', bonus, 'GRANT', 'STORE_BONUS', operation, order_number);
  perform server.grant_candy(p_user, 'BONUS_STAR_CANDY', event_bonus, 'GRANT', 'STORE_EVENT', operation, order_number);

  result := jsonb_build_object(
    'contract_version', 'wallet.v1', 'operation_id', operation, 'replayed', false,
    'base_star_amount', pack.star_candy::text, 'base_bonus_amount', bonus::text,
    'promotion', jsonb_build_object(
      'resolution_id', gen_random_uuid(), 'campaign_version_id', event.version_id,
      'state', case when event.id is null then 'INELIGIBLE' else 'GRANTED' end,
      'promo_bonus_amount', event_bonus::text, 'domain_code', null),
    'currency', p_order ->> 'currency', 'value', p_order ->> 'price');
  update candy_operations set answer = result where id = operation;
  return result || jsonb_build_object('wallet', server.wallet_snapshot(p_user));
end $$;
