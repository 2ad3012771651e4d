-- Who may see and change what. A table that no policy names shows nothing to anybody.
do $$
declare
  name text;
begin
  for name in select relname from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' loop
    execute format('alter table %I enable row level security', name);
  end loop;

  foreach name in array array[
    'artist', 'artist_group', 'reward',
    'config', 'version', 'policy', 'banner', 'popup', 'media', 'device_bans', 'products',
    'fortune_telling', 'fortune_telling_i18n', 'celeb', 'gallery', 'article', 'article_image',
    'qna_categories', 'broadcast_notifications', 'faq_categories'
  ] loop
    execute format('create policy "everyone reads" on %I for select using (true)', name);
  end loop;

  foreach name in array array['notices', 'faqs'] loop
    execute format('create policy "everyone reads what is out" on %I for select using (status = ''PUBLISHED'')', name);
  end loop;

  foreach name in array array[
    'candy_ledger', 'vote_pick', 'vote_item_request_users', 'user_notifications', 'qna_threads', 'goonghap_results'
  ] loop
    execute format('create policy "people read their own" on %I for select to authenticated
      using (user_id = (select auth.uid()))', name);
  end loop;

  foreach name in array array[
    'devices', 'artist_user_bookmark', 'post_scraps', 'post_reports', 'user_blocks', 'comment_likes', 'comment_reports',
    'celeb_bookmark_user', 'library'
  ] loop
    execute format('create policy "people keep their own" on %I to authenticated
      using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()))', name);
  end loop;
end $$;

-- Whoever has withdrawn writes nothing more, whatever a token that is still about would allow. And nobody writes without
-- end: somebody has to read it. Posts and files have limits of their own.
do $$
declare
  place regclass;
begin
  for place in select oid from pg_class
    where relnamespace = 'public'::regnamespace and relkind = 'r' or oid = 'storage.objects'::regclass
  loop
    execute format('
      create policy "members alone add" on %1$s as restrictive for insert to authenticated with check (%2$s);
      create policy "members alone change" on %1$s as restrictive for update to authenticated using (%2$s);
      create policy "members alone delete" on %1$s as restrictive for delete to authenticated using (%2$s)',
      place, '(select server.refuse_withdrawn(auth.uid()))');
    continue when place in ('posts'::regclass, 'storage.objects'::regclass);
    execute format('create policy "it can be read" on %1$s as restrictive to authenticated
      using (true) with check (length(%1$s::text) <= 25000)', place);
  end loop;
end $$;

-- Nor does anybody write faster than others can read: one request could bring thousands of rows.
create function limit_rate() returns trigger language plpgsql security definer set search_path = public as $$
declare
  is_flood boolean;
begin
  execute format('select exists (
    select from %I where user_id = $1 and created_at > now() - interval ''1 minute'' offset 29)', tg_table_name)
  into is_flood using new.user_id;
  if is_flood then raise 'RATE_LIMITED' using errcode = 'PT429', detail = 'Thirty a minute, and no more'; end if;
  return new;
end $$;
do $$
declare
  name text;
begin
  foreach name in array array[
    'posts', 'comments', 'post_reports', 'comment_reports', 'qna_threads', 'qna_messages', 'goonghap_results'
  ] loop
    execute format('create trigger "thirty a minute" before insert on %I
      for each row when (current_user = ''authenticated'') execute function limit_rate()', name);
  end loop;
end $$;

-- A phone asks whether it is banned, not why.
revoke select on device_bans from anon, authenticated;
grant select (device_id, unbanned_at) on device_bans to anon, authenticated;

-- A profile is made by the first sign-in. Candy, rank and withdrawal are the server's business.
create policy "people keep their own" on user_profiles to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
revoke insert, update, delete on user_profiles from anon, authenticated;
grant insert (id, avatar_url, language, gender, birth_date, birth_time, updated_at),
  update (id, avatar_url, language, gender, birth_date, birth_time, updated_at) on user_profiles to authenticated;
create policy "people keep their own" on user_agreement to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
create policy "people keep their own" on article_image_user to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
create policy "people fill their own libraries" on library_image to authenticated
  using (library_id in (select id from library)) with check (library_id in (select id from library));

-- A vote is a secret until it is to be seen, with its candidates and with what they can win.
create policy "everyone reads what is out" on vote for select using (visible_at <= now() or (select is_admin()));
create policy "everyone reads what is out" on vote_item for select using (vote_id in (select id from vote));
create policy "everyone reads what is out" on vote_reward for select using (vote_id in (select id from vote));
create policy "everyone reads what is out" on vote_achieve for select using (vote_id in (select id from vote));

create policy "everyone reads open boards" on boards for select
  using (status = 'approved' or creator_id = (select auth.uid()));
create policy "people ask for boards" on boards for insert to authenticated
  with check (creator_id = (select auth.uid()) and status = 'pending' and not is_official);
revoke insert on boards from anon, authenticated;
grant insert (artist_id, creator_id, name, description, features, is_official, status, request_message, "order")
  on boards to authenticated;
-- Deleted posts stay, so that whoever comes by a link reads that they are gone. Lengths are looked at where people
-- write: what was stored before may be longer.
create policy "everyone reads what is public" on posts for select
  using (not (is_hidden or is_temporary) or user_id = (select auth.uid()));
create policy "people write as themselves" on posts for insert to authenticated
  with check (user_id = (select auth.uid()) and server.is_within_length_limit(title, content));
create policy "people change their own" on posts for update to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and server.is_within_length_limit(title, content));
create policy "people delete their own" on posts for delete to authenticated using (user_id = (select auth.uid()));
create policy "everyone reads them with the post" on post_attachments for select
  using (post_id in (select post_id from posts where deleted_at is null));
create policy "authors attach files" on post_attachments for insert to authenticated
  with check (length(file_name) <= 255 and post_id in (select post_id from posts where user_id = (select auth.uid())));
create policy "everyone reads" on comments for select using (true);
create policy "people write as themselves" on comments for insert to authenticated
  with check (
    user_id = (select auth.uid()) and coalesce(length(content::text), 0) <= 10000
    and post_id in (select post_id from posts where deleted_at is null));
create policy "people change their own" on comments for update to authenticated
  using (user_id = (select auth.uid())) with check (coalesce(length(content::text), 0) <= 10000);
-- Counters, and what an administrator has hidden, are the server's business.
revoke insert, update on posts, comments from anon, authenticated;
grant insert (post_id, board_id, user_id, title, content, is_anonymous, is_temporary),
  update (board_id, title, content, is_anonymous, is_temporary, updated_at, deleted_at) on posts to authenticated;
grant insert (comment_id, post_id, parent_comment_id, user_id, locale, content),
  update (content, updated_at, deleted_at) on comments to authenticated;

create policy "people ask for themselves" on goonghap_results for insert to authenticated
  with check (user_id = (select auth.uid()) and status = 'pending' and not is_paid);
create policy "people go on with their own" on goonghap_results for update to authenticated
  using (user_id = (select auth.uid()));
-- Score and payment are the server's business.
revoke insert, update on goonghap_results from anon, authenticated;
grant insert (id, user_id, artist_id, idol_birth_date, user_birth_date, user_birth_time, gender, status, is_paid),
  update (id, is_ads, status, error_message) on goonghap_results to authenticated;
create policy "people read their own" on goonghap_results_i18n for select to authenticated
  using (goonghap_id in (select id from goonghap_results));

-- Ids and times are the server's: one that was taken ahead would stand in everybody's way.
revoke insert on qna_threads, qna_messages, qna_attachments, post_attachments from anon, authenticated;
grant insert (user_id, category_code, title) on qna_threads to authenticated;
grant insert (thread_id, user_id, content, is_admin_message) on qna_messages to authenticated;
grant insert (message_id, file_name, file_path, file_type, file_size) on qna_attachments to authenticated;
grant insert (post_id, file_name, file_path, file_type, file_size) on post_attachments to authenticated;
revoke insert, update on library from anon, authenticated;
grant insert (user_id, title), update (title) on library to authenticated;
-- What was reported stays as it was said.
revoke insert, update, delete on post_reports, comment_reports from anon, authenticated;
grant insert (post_id, user_id, reason) on post_reports to authenticated;
grant insert (comment_id, user_id, reason) on comment_reports to authenticated;

create policy "people ask for themselves" on qna_threads for insert to authenticated
  with check (user_id = (select auth.uid()) and status = 'RECEIVED');
create policy "people read their own" on qna_messages for select to authenticated
  using (thread_id in (select id from qna_threads));
create policy "operators answer" on qna_threads to authenticated using ((select is_admin()));
create policy "operators answer" on qna_messages to authenticated using ((select is_admin()))
  with check ((select is_admin()) and user_id = (select auth.uid()) and is_admin_message);
-- Nobody would read what is said in an inquiry that is closed.
create policy "people write into their own threads" on qna_messages for insert to authenticated
  with check (
    user_id = (select auth.uid()) and not is_admin_message
    and thread_id in (select id from qna_threads where upper(status) <> 'RESOLVED'));
create policy "people read their own" on qna_attachments for select to authenticated
  using (message_id in (select id from qna_messages));
create policy "people write into their own threads" on qna_attachments for insert to authenticated
  with check (message_id in (select id from qna_messages where user_id = (select auth.uid())));

-- The marks of the inbox are all that people change in it.
create policy "people mark their own" on user_notifications for update to authenticated
  using (user_id = (select auth.uid()));
revoke update on user_notifications from anon, authenticated;
grant update (is_read, read_at) on user_notifications to authenticated;
