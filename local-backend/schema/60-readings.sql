-- Fortune telling: the compatibility (goonghap) of a user and an artist by their birth dates, and an artist's fortune
-- for a year.

create table goonghap_results (
  id text primary key default gen_random_uuid()::text,
  user_id uuid not null references user_profiles,
  artist_id bigint not null references artist,
  idol_birth_date timestamp,                                                 -- both: dates, without a time zone
  user_birth_date timestamp not null,
  user_birth_time text,                                                      -- two-hour slot, 1 to 12; null: unknown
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
create index on goonghap_results (user_id, created_at);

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

create function get_goonghap_i18n(p_goonghap_id text) returns setof goonghap_results_i18n language sql stable as
  $$ select * from goonghap_results_i18n where goonghap_id = p_goonghap_id $$;

-- The only change of status that the application may make: it gives up a pending reading.
create function guard_reading_status() returns trigger language plpgsql as $$
begin
  if auth.uid() is null or (old.status = 'pending' and new.status = 'error') then return new; end if;
  raise 'Only a pending reading can be marked as failed' using errcode = '42501';
end $$;
create trigger "readings are finished by the server" before update of status on goonghap_results
  for each row when (old.status <> new.status) execute function guard_reading_status();

-- Unlocks a reading for 100 star candy. Idempotent: returns true if it was paid before.
create function server.unlock_reading(p_user uuid, p_reading text) returns boolean language plpgsql as $$
declare
  reading goonghap_results;
  operation uuid;
begin
  perform server.lock_member(p_user);                                        -- a second tap waits here for the first
  select * into reading from goonghap_results where id = p_reading and user_id = p_user;
  if not found then raise 'no_reading'; end if;
  if reading.is_paid then return true; end if;
  insert into candy_operations (user_id, request_id) values (p_user, 'reading:' || p_reading) returning id into operation;
  perform server.spend_candy(p_user, 100, array['STAR_CANDY'], operation, 'READING');
  update goonghap_results set is_paid = true where id = p_reading;
  return false;
end $$;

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
