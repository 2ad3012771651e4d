-- Data of the fake services (see fakes/). The hosted database has no such schema.
create schema fakes;

-- The app store. As there, a device can buy a product again only after the first purchase has been consumed.
create table fakes.store_purchases (
  order_id text primary key,
  receipt text not null unique,
  phone text not null,
  product_id text not null,
  owner text,                                                                -- the user who paid, if the application said
  state text not null check (state in ('pending', 'paid', 'cancelled')),
  is_consumed boolean not null default false,
  is_still_listed boolean not null default false,                            -- by a stale list, though it is consumed
  bought_at timestamptz not null
);
create unique index "a phone holds a product once" on fakes.store_purchases (phone, product_id)
  where state <> 'cancelled' and not is_consumed;

-- The object store for attachments.
create table fakes.objects (key text primary key, content_type text not null, content bytea not null);
