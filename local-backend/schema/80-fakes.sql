-- What other companies keep about our people. It lies here only because a world on one machine has one database.
create schema fakes;

-- The phone's store. A phone can hold a product once, until its purchase is consumed.
create table fakes.store_purchases (
  order_id text primary key,
  receipt text not null unique,
  phone text not null,
  product_id text not null,
  owner text,                                                                -- whom the application named at the payment
  state text not null check (state in ('pending', 'paid', 'cancelled')),
  is_consumed boolean not null default false,
  is_still_listed boolean not null default false,                            -- by an old list, though it is consumed
  bought_at timestamptz not null
);
create unique index "a phone holds a product once" on fakes.store_purchases (phone, product_id)
  where state <> 'cancelled' and not is_consumed;

-- The object store.
create table fakes.objects (key text primary key, content_type text not null, content bytea not null);
