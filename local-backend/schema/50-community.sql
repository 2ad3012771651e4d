create table boards (
  board_id text primary key default gen_random_uuid()::text,
  artist_id bigint not null references artist,                               -- 0: of no artist
  creator_id uuid references user_profiles,
  name jsonb not null,
  description text not null default '',
  features text[] not null default '{}',                                     -- image, link, youtube, attachment
  is_official boolean not null default false,
  status text not null default 'pending',                                    -- pending, approved
  request_message text,
  "order" int not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on boards (artist_id);

create table posts (
  post_id text primary key default gen_random_uuid()::text,
  board_id text not null references boards,
  user_id uuid not null references user_profiles,
  title text,
  content jsonb,                                                             -- a list of Delta operations
  view_count int not null default 0,
  reply_count int not null default 0,
  is_hidden boolean not null default false,
  is_anonymous boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index on posts (board_id, created_at);
create index on posts (user_id);

create table post_scraps (
  post_id text not null references posts,
  user_id uuid not null references user_profiles,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz,
  primary key (post_id, user_id)
);

create table comments (
  comment_id text primary key default gen_random_uuid()::text,
  post_id text not null references posts,
  parent_comment_id text references comments,
  user_id uuid not null references user_profiles,
  locale text,                                                               -- the language it was written in
  content jsonb,
  likes int not null default 0,
  replies int not null default 0,
  is_blinded_by_admin boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index on comments (post_id, created_at);
create index on comments (user_id);
