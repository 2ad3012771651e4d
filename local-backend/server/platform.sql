-- What a hosted Supabase database has before the first migration: roles, default privileges, `auth` and `storage`.
-- `platform` exists only here.

-- Roles belong to the server, not to one database.
do $$
begin
  create role anon;
  create role authenticated;
  create role service_role bypassrls;
exception when duplicate_object then null;
end $$;

grant usage on schema public to anon, authenticated, service_role;
alter default privileges in schema public grant all on tables to anon, authenticated, service_role;
alter default privileges in schema public grant all on sequences to anon, authenticated, service_role;
alter default privileges in schema public grant all on functions to anon, authenticated, service_role;

-- The version of the schema, for caches of it.
create schema platform;
create sequence platform.schema_changes;
create function platform.count_schema_change() returns event_trigger language plpgsql as
  $$ begin perform nextval('platform.schema_changes'); end $$;
create event trigger "the schema has changed" on ddl_command_end execute function platform.count_schema_change();

-- Add this trigger to a table to which clients subscribe. The argument is its primary key column.
create function platform.notify_change() returns trigger language plpgsql as $$
begin
  perform pg_notify('changes', json_build_object('type', tg_op, 'table', tg_table_name, 'key', tg_argv[0],
    'value', to_jsonb(new) ->> tg_argv[0], 'at', now())::text);
  return null;
end $$;

create schema auth;
grant usage on schema auth to anon, authenticated, service_role;

create table auth.users (
  id uuid primary key default gen_random_uuid(),
  email text unique,
  encrypted_password text,                            -- auth.password_hash('…'); null: no sign-in by password
  provider text not null default 'email',             -- email, google, apple, kakao, …
  provider_id text,                                   -- the subject of the provider's id token
  raw_app_meta_data jsonb not null default '{}',
  raw_user_meta_data jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  last_sign_in_at timestamptz,
  forgotten_at timestamptz,                           -- set: a later sign-in creates a new user
  unique (provider, provider_id)
);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  provider text not null,
  created_at timestamptz not null default now()
);
create index on auth.sessions (user_id);

create table auth.refresh_tokens (
  token text primary key,
  session_id uuid not null references auth.sessions on delete cascade,
  used_at timestamptz,
  created_at timestamptz not null default now()
);
create index on auth.refresh_tokens (session_id);

-- OAuth with PKCE: sign-ins in the browser, until the application exchanges the code for a session.
create table auth.flow_state (
  auth_code uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  provider text not null,
  code_challenge text not null
);

-- Unsalted, which is enough for test users.
create function auth.password_hash(password text) returns text language sql immutable as
  $$ select encode(sha256(convert_to('quorvi:' || password, 'UTF8')), 'hex') $$;

create function auth.jwt() returns jsonb language sql stable as
  $$ select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb $$;
create function auth.uid() returns uuid language sql stable as $$ select nullif(auth.jwt() ->> 'sub', '')::uuid $$;
create function auth.role() returns text language sql stable as $$ select auth.jwt() ->> 'role' $$;

create schema storage;
grant usage on schema storage to anon, authenticated, service_role;

create table storage.buckets (
  id text primary key,
  public boolean not null default false,              -- everyone may read its objects
  file_size_limit bigint,                             -- in bytes; null: any size
  allowed_mime_types text[],                          -- image/png, video/*, …; null: any
  created_at timestamptz not null default now()
);

create table storage.objects (
  id uuid primary key default gen_random_uuid(),
  bucket_id text not null references storage.buckets on delete cascade,
  name text not null,                                 -- the path inside the bucket
  owner uuid default auth.uid(),
  content_type text not null,
  content bytea not null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (bucket_id, name)
);

grant all on storage.buckets, storage.objects to anon, authenticated, service_role;
alter table storage.buckets enable row level security;
alter table storage.objects enable row level security;

-- The folders of a path, for policies such as (storage.foldername(name))[1] = auth.uid()::text.
create function storage.foldername(name text) returns text[] language sql immutable as
  $$ select (string_to_array(name, '/'))[:cardinality(string_to_array(name, '/')) - 1] $$;

create policy "everyone reads buckets" on storage.buckets for select using (true);
-- The files in schema/ add a policy on storage.objects for each bucket. Reading a public bucket needs none.
