-- How well a fan and an artist go together, and what a year brings to an artist.

create table goonghap_results (
  id text primary key default gen_random_uuid()::text,
  user_id uuid not null references user_profiles,
  artist_id bigint not null references artist,
  idol_birth_date timestamptz,
  user_birth_date timestamptz not null,
  user_birth_time text,                                                      -- slot 1 to 12; null: not known
  gender text,
  status text not null default 'pending',                                    -- pending, completed, error, input
  error_message text,
  score int,
  goonghap_summary text,
  details jsonb,
  tips text[],
  is_ads boolean not null default false,
  is_paid boolean not null default false,
  created_at timestamptz not null default now(),
  completed_at timestamptz
);
create index on goonghap_results (user_id);

create table goonghap_results_i18n (
  goonghap_id text not null references goonghap_results,
  language text not null,
  score int,
  score_title text,
  goonghap_summary text,
  details jsonb,
  tips text[],
  primary key (goonghap_id, language)
);

create table fortune_telling (                                               -- in Korean
  id text primary key default gen_random_uuid()::text,
  artist_id bigint not null references artist,
  year int not null,
  overall_luck text not null,
  monthly_fortunes jsonb not null,
  aspects jsonb not null,
  lucky jsonb not null,
  advice text[] not null,
  unique (artist_id, year)
);

create table fortune_telling_i18n (
  id text primary key default gen_random_uuid()::text,
  artist_id bigint not null references artist,
  year int not null,
  language text not null,
  overall_luck text not null,
  monthly_fortunes jsonb not null,
  aspects jsonb not null,
  lucky jsonb not null,
  advice text[] not null,
  unique (artist_id, year, language)
);
