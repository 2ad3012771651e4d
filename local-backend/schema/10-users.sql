-- Users, their devices and the banned devices.

-- For functions and tables that only the backend uses: the roles of users have no access to this schema.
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
  star_candy bigint not null default 0 check (star_candy >= 0),              -- this and the next: sums over candy_ledger
  star_candy_bonus bigint not null default 0 check (star_candy_bonus >= 0),
  orza_candy bigint not null default 0 check (orza_candy >= 0),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz                                                     -- set: the user has withdrawn
);

-- Does nothing if there is a profile. Truncates the name, which every post and comment shows: the sign-in providers allow
-- any length.
create function server.make_profile(p_user uuid) returns void language sql as $$
  insert into user_profiles (id, email, nickname, avatar_url)
  select id, email, left(raw_user_meta_data ->> 'name', 100), raw_user_meta_data ->> 'avatar_url'
  from auth.users where id = p_user
  on conflict do nothing
$$;
create function make_profile() returns trigger language plpgsql security definer set search_path = public as
  $$ begin perform server.make_profile(new.id); return new; end $$;
create trigger "create a profile at the first sign-in" after insert on auth.users
  for each row execute function make_profile();

-- An image on another host would show its owner the IP address of every reader, and every post and comment contains the
-- URL, so it is short. The provider's image is exempt: `make_profile`, which stores it, runs under another role.
create function restrict_avatar_url() returns trigger language plpgsql as $$
declare
  backend text := regexp_replace(auth.jwt() ->> 'iss', '/auth/v1$', '');
  folder text := format('%s/storage/v1/object/public/avatars/%s/', backend, auth.uid());
begin
  if current_user <> 'authenticated' or new.avatar_url is null or new.avatar_url = old.avatar_url
    or starts_with(new.avatar_url, folder) and substr(new.avatar_url, length(folder) + 1) ~ '^\w{1,50}\.\w{1,10}$'
  then return new; end if;
  raise 'An avatar must be in its owner''s folder' using errcode = '42501';
end $$;
create trigger "restrict avatar URLs" before insert or update of avatar_url on user_profiles
  for each row execute function restrict_avatar_url();

-- Replaces timestamps from the client by the server's time: the application cannot parse a row with "infinity" or a year
-- BC. A repeated soft delete keeps the first `deleted_at`.
create function use_server_time() returns trigger language plpgsql as $$
begin
  new.updated_at := now();
  new.deleted_at := case when new.deleted_at is not null then coalesce(old.deleted_at, now()) end;
  return new;
end $$;
create trigger "use the server's time" before insert or update of updated_at on user_profiles
  for each row when (current_user = 'authenticated') execute function use_server_time();

-- Returns no row if the nickname is taken. Names from the providers may repeat, those that users choose are unique.
create function server.rename_member(p_user uuid, p_nickname text) returns setof user_profiles language plpgsql as $$
begin
  perform server.ensure_member(p_user);
  perform pg_advisory_xact_lock(hashtext('nickname ' || p_nickname));        -- requests for one name run one by one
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
create trigger "create a missing profile" before insert on user_agreement
  for each row execute function make_profile();

-- Every write of a user takes this advisory lock in shared mode, `server.withdraw` in exclusive mode: nothing can be
-- stored while an account is being deleted. Take it before locking rows, or the two can deadlock.
create function server.account_lock(p_user uuid) returns bigint language sql immutable as
  $$ select hashtext('account ' || p_user) $$;

-- Raises ACCOUNT_DELETED, by which the application recognises a deleted account. PostgREST responds to PT403 with the
-- HTTP status 403. Must be volatile: a stable function would read the profile as it was before the wait for the lock.
create function server.reject_withdrawn(p_user uuid) returns boolean
  language plpgsql volatile security definer set search_path = public as $$
begin
  perform pg_advisory_xact_lock_shared(server.account_lock(p_user));
  if not exists (select from user_profiles where id = p_user and deleted_at is not null) then return true; end if;
  raise 'ACCOUNT_DELETED' using errcode = 'PT403', detail = 'This account does not exist any more';
end $$;

-- Call this before storing something for a user. Rejects withdrawn users and creates a missing profile.
create function server.ensure_member(p_user uuid) returns void language plpgsql as $$
begin
  perform server.reject_withdrawn(p_user);
  perform server.make_profile(p_user);
end $$;

-- Operators are admins and super admins. Where admins alone are meant, read `is_admin` of the profile.
create function server.is_operator(p_user uuid) returns boolean language sql stable as
  $$ select exists (select from user_profiles where id = p_user and (is_admin or is_super_admin)) $$;
-- For policies: whether the caller is an operator. Despite its name it includes super admins.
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

-- A device belongs to the user who signed in last. Security definer, because row level security does not let that user
-- delete the row of the previous one.
create function hand_over_device() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from devices where device_id = new.device_id and user_id <> new.user_id;
  return new;
end $$;
create trigger "hand over a device" before insert on devices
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
create policy "users manage their own avatars" on storage.objects to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text)
  with check (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
