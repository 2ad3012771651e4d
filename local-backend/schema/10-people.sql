-- Everyone who has signed in, their phones, and who may not come in.

-- What only the backend itself may call: no caller's role can reach into this schema.
create schema server;

create table user_profiles (
  id uuid primary key references auth.users,
  email text,
  nickname text,
  avatar_url text,
  country_code text,
  language text,
  gender text,
  birth_date date,
  birth_time text,
  is_admin boolean not null default false,
  is_super_admin boolean not null default false,
  star_candy bigint not null default 0 check (star_candy >= 0),              -- these two follow candy_ledger
  star_candy_bonus bigint not null default 0 check (star_candy_bonus >= 0),
  orza_candy bigint not null default 0 check (orza_candy >= 0),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz                                                     -- set: this person has withdrawn
);

-- A name that comes along from a provider may be of any length, and stands beside all that its owner says.
create function server.make_profile(p_user uuid) returns void language sql as $$
  insert into user_profiles (id, email, nickname, avatar_url)
  select id, email, left(raw_user_meta_data ->> 'name', 100), raw_user_meta_data ->> 'avatar_url'
  from auth.users where id = p_user
  on conflict do nothing
$$;
create function make_profile() returns trigger language plpgsql security definer set search_path = public as
  $$ begin perform server.make_profile(new.id); return new; end $$;
create trigger "a profile is made at the first sign-in" after insert on auth.users
  for each row execute function make_profile();

-- A picture that lies with a stranger would tell them who reads. The provider's own is set by `make_profile`, which has
-- another role.
create function restrict_avatar_url() returns trigger language plpgsql as $$
declare
  backend text := regexp_replace(auth.jwt() ->> 'iss', '/auth/v1$', '');
  folder text := format('%s/storage/v1/object/public/avatars/%s/', backend, auth.uid());
begin
  if current_user <> 'authenticated' or new.avatar_url is null or new.avatar_url = old.avatar_url
    or starts_with(new.avatar_url, folder) and substr(new.avatar_url, length(folder) + 1) ~ '^\w+\.\w+$'
  then return new; end if;
  raise 'An avatar lies in the folder of its owner' using errcode = '42501';
end $$;
create trigger "avatars lie here" before insert or update of avatar_url on user_profiles
  for each row execute function restrict_avatar_url();

-- People may have brought the same name along from their providers; whoever chooses one gets it alone.
create function server.rename_member(p_user uuid, p_nickname text) returns setof user_profiles language plpgsql as $$
begin
  perform server.ensure_member(p_user);
  perform pg_advisory_xact_lock(hashtext('nickname ' || p_nickname));        -- whoever wants it too waits here
  return query update user_profiles set nickname = p_nickname, updated_at = now()
    where id = p_user and not exists (
      select from user_profiles other where nickname = p_nickname and other.id <> p_user and deleted_at is null)
    returning *;
end $$;

create table user_agreement (                                                -- no row: nothing accepted yet
  id uuid primary key references user_profiles,
  terms timestamptz not null,
  privacy timestamptz not null
);
create trigger "a missing profile is made by now" before insert on user_agreement
  for each row execute function make_profile();

-- The reason is the one by which the application knows that an account is gone; the code says the answer's status.
create function server.refuse_withdrawn(p_user uuid) returns boolean
  language plpgsql stable security definer set search_path = public as $$
begin
  if not exists (select from user_profiles where id = p_user and deleted_at is not null) then return true; end if;
  raise 'ACCOUNT_DELETED' using errcode = 'PT403', detail = 'This account does not exist any more';
end $$;

-- For whoever does something that is written down.
create function server.ensure_member(p_user uuid) returns void language plpgsql as $$
begin
  perform server.refuse_withdrawn(p_user);
  perform server.make_profile(p_user);
end $$;

-- Administrators and super administrators. Where the administrator alone is meant, `is_admin` of the profile is asked.
create function server.is_operator(p_user uuid) returns boolean language sql stable as
  $$ select exists (select from user_profiles where id = p_user and (is_admin or is_super_admin)) $$;
-- The same of the caller, for policies.
create function is_admin() returns boolean language sql stable security definer set search_path = public as
  $$ select server.is_operator(auth.uid()) $$;

create table devices (
  device_id text primary key,
  user_id uuid not null references user_profiles,
  device_info jsonb,
  app_version text,
  app_build_number text,
  last_ip text,
  last_seen timestamptz not null default now(),
  created_at timestamptz not null default now(),
  last_updated timestamptz not null default now()
);

-- Whoever signs in on a phone takes over its row, which they may not even see.
create function hand_over_device() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from devices where device_id = new.device_id and user_id <> new.user_id;
  return new;
end $$;
create trigger "a phone belongs to whoever signed in last" before insert on devices
  for each row execute function hand_over_device();

create table device_bans (
  id bigint generated by default as identity primary key,
  device_id text not null,
  reason text,
  banned_at timestamptz not null default now(),
  unbanned_at timestamptz                                                    -- set: the ban was lifted
);
create index on device_bans (device_id);

insert into storage.buckets values ('avatars', true, 5 * 1024 * 1024, '{image/jpeg}');
create policy "people keep their own avatars" on storage.objects to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
