-- Row level security and column privileges. A table without a policy is closed to all users.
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
    execute format('create policy "everyone reads what is published" on %I for select using (status = ''PUBLISHED'')', name);
  end loop;

  foreach name in array array[
    'candy_ledger', 'vote_pick', 'vote_item_request_users', 'user_notifications', 'qna_threads', 'goonghap_results'
  ] loop
    execute format('create policy "users read their own" on %I for select to authenticated
      using (user_id = (select auth.uid()))', name);
  end loop;

  foreach name in array array[
    'devices', 'artist_user_bookmark', 'post_scraps', 'post_reports', 'user_blocks', 'comment_likes', 'comment_reports',
    'celeb_bookmark_user', 'library'
  ] loop
    execute format('create policy "users manage their own" on %I to authenticated
      using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()))', name);
  end loop;
end $$;

-- Withdrawn users cannot write, although their access tokens are still valid. The length of a row is limited, for the
-- readers' sake; posts and stored files have limits of their own.
do $$
declare
  place regclass;
  max_length int;
begin
  for place in select oid from pg_class
    where relnamespace = 'public'::regnamespace and relkind = 'r' or oid = 'storage.objects'::regclass
  loop
    execute format('
      create policy "only members insert" on %1$s as restrictive for insert to authenticated with check (%2$s);
      create policy "only members update" on %1$s as restrictive for update to authenticated using (%2$s);
      create policy "only members delete" on %1$s as restrictive for delete to authenticated using (%2$s)',
      place, '(select server.reject_withdrawn(auth.uid()))');
    continue when place in ('posts'::regclass, 'storage.objects'::regclass);
    -- Readers load hundreds of these at once. A comment has room for 100 characters and a few translations.
    max_length := case
      when place in ('comments'::regclass, 'post_attachments'::regclass, 'qna_attachments'::regclass) then 1000
      else 25000 end;
    execute format('create policy "limited length" on %1$s as restrictive to authenticated
      using (true) with check (length(%1$s::text) <= %2$s)', place, max_length);
  end loop;
end $$;

-- One request can insert thousands of rows. Concurrent requests of a user wait for each other, so that all rows count.
-- The argument is the largest number of rows a minute.
create function limit_rate() returns trigger language plpgsql security definer set search_path = public as $$
declare
  max_count int := tg_argv[0];
  is_flood boolean;
begin
  perform pg_advisory_xact_lock(hashtext(tg_table_name || new.user_id));
  execute format('select exists (
    select from %I where user_id = $1 and created_at > now() - interval ''1 minute'' offset $2)', tg_table_name)
  into is_flood using new.user_id, max_count - 1;
  if is_flood then
    raise 'RATE_LIMITED' using errcode = 'PT429', detail = format('No more than %s a minute', max_count);
  end if;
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
      for each row when (current_user = ''authenticated'') execute function limit_rate(30)', name);
  end loop;
end $$;
-- Each like locks the row of its comment, and a reply to the comment waits for it.
create trigger "a hundred a minute" before insert on comment_likes
  for each row when (current_user = 'authenticated') execute function limit_rate(100);

-- Readers load all files of a post or message at once.
create function limit_files() returns trigger language plpgsql security definer set search_path = public as $$
declare
  is_full boolean;
begin
  execute format('select exists (select from %1$I where %2$I = ($1).%2$I offset 99)', tg_table_name, tg_argv[0])
  into is_full using new;
  if is_full then raise 'TOO_MANY_FILES' using errcode = 'PT413', detail = 'No more than a hundred files'; end if;
  return new;
end $$;
create trigger "a hundred files" before insert on post_attachments
  for each row when (current_user = 'authenticated') execute function limit_files('post_id');
create trigger "a hundred files" before insert on qna_attachments
  for each row when (current_user = 'authenticated') execute function limit_files('message_id');

-- A device may learn that it is banned, but not why.
revoke select on device_bans from anon, authenticated;
grant select (device_id, unbanned_at) on device_bans to anon, authenticated;

-- Only the server changes candy, admin rights and withdrawal.
create policy "users manage their own" on user_profiles to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
revoke insert, update, delete on user_profiles from anon, authenticated;
grant insert (id, avatar_url, language, gender, birth_date, birth_time, updated_at),
  update (id, avatar_url, language, gender, birth_date, birth_time, updated_at) on user_profiles to authenticated;
create policy "users manage their own" on user_agreement to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
create policy "users manage their own" on article_image_user to authenticated
  using (id = (select auth.uid())) with check (id = (select auth.uid()));
create policy "users manage their own libraries" on library_image to authenticated
  using (library_id in (select id from library)) with check (library_id in (select id from library));

-- A vote is hidden until `visible_at`, with its candidates and rewards.
create policy "everyone reads what is published" on vote for select using (visible_at <= now() or (select is_admin()));
create policy "everyone reads what is published" on vote_item for select using (vote_id in (select id from vote));
create policy "everyone reads what is published" on vote_reward for select using (vote_id in (select id from vote));
create policy "everyone reads what is published" on vote_achieve for select using (vote_id in (select id from vote));

create policy "everyone reads approved boards" on boards for select
  using (status = 'approved' or creator_id = (select auth.uid()));
-- Each name in a request blocks other requests for it: one for each language is enough.
create policy "users request boards" on boards for insert to authenticated
  with check (
    creator_id = (select auth.uid()) and status = 'pending' and not is_official and "order" = 0
    and name - '{ko, en, ja, zh_CN}'::text[] = '{}' and length(name::text) <= 1000);
revoke insert on boards from anon, authenticated;
grant insert (artist_id, creator_id, name, description, features, is_official, status, request_message, "order")
  on boards to authenticated;
-- Deleted posts stay readable, for the notice behind old links. Lengths are checked by policies, not by constraints:
-- older rows may be longer.
create policy "everyone reads what is public" on posts for select
  using (not (is_hidden or is_temporary) or user_id = (select auth.uid()));
create policy "users write as themselves" on posts for insert to authenticated
  with check (user_id = (select auth.uid()) and server.is_within_length_limit(title, content));
create policy "users update their own" on posts for update to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and server.is_within_length_limit(title, content));
create policy "users delete their own" on posts for delete to authenticated using (user_id = (select auth.uid()));
create policy "everyone reads them with the post" on post_attachments for select
  using (post_id in (select post_id from posts where deleted_at is null));
create policy "authors attach files" on post_attachments for insert to authenticated
  with check (length(file_name) <= 255 and post_id in (select post_id from posts where user_id = (select auth.uid())));
-- One row that readers cannot parse could hide all comments of a post.
create function server.is_comment_content(p_content jsonb) returns boolean language sql immutable as $$
  select p_content is null or jsonb_typeof(p_content) = 'object'
    and not p_content @? 'strict $.* ? (@.type() <> "string")'
$$;
create policy "everyone reads" on comments for select using (true);
create policy "users write as themselves" on comments for insert to authenticated
  with check (
    user_id = (select auth.uid()) and server.is_comment_content(content)
    and post_id in (select post_id from posts where deleted_at is null));
create policy "users update their own" on comments for update to authenticated
  using (user_id = (select auth.uid())) with check (server.is_comment_content(content));
-- Only the server changes counters and what an admin has hidden.
revoke insert, update on posts, comments from anon, authenticated;
grant insert (post_id, board_id, user_id, title, content, is_anonymous, is_temporary),
  update (board_id, title, content, is_anonymous, is_temporary, updated_at, deleted_at) on posts to authenticated;
grant insert (comment_id, post_id, parent_comment_id, user_id, locale, content),
  update (content, updated_at, deleted_at) on comments to authenticated;

create policy "users request their own" on goonghap_results for insert to authenticated
  with check (user_id = (select auth.uid()) and status = 'pending' and not is_paid);
create policy "users update their own" on goonghap_results for update to authenticated
  using (user_id = (select auth.uid()));
-- Only the server changes score and payment.
revoke insert, update on goonghap_results from anon, authenticated;
grant insert (id, user_id, artist_id, idol_birth_date, user_birth_date, user_birth_time, gender, status, is_paid),
  update (id, is_ads, status, error_message) on goonghap_results to authenticated;
create policy "users read their own" on goonghap_results_i18n for select to authenticated
  using (goonghap_id in (select id from goonghap_results));

-- The server sets ids and times: a row with an id of the future would make the insert of another user fail.
revoke insert on qna_threads, qna_messages, qna_attachments, post_attachments from anon, authenticated;
grant insert (user_id, category_code, title) on qna_threads to authenticated;
grant insert (thread_id, user_id, content, is_admin_message) on qna_messages to authenticated;
grant insert (message_id, file_name, file_path, file_type, file_size) on qna_attachments to authenticated;
grant insert (post_id, file_name, file_path, file_type, file_size) on post_attachments to authenticated;
revoke insert, update on library from anon, authenticated;
grant insert (user_id, title), update (title) on library to authenticated;
revoke insert, update on comment_likes from anon, authenticated;
grant insert (comment_id, user_id, deleted_at),
  update (comment_id, user_id, deleted_at) on comment_likes to authenticated;
-- Reports cannot be changed.
revoke insert, update, delete on post_reports, comment_reports from anon, authenticated;
grant insert (post_id, user_id, reason) on post_reports to authenticated;
grant insert (comment_id, user_id, reason) on comment_reports to authenticated;

create policy "users open inquiries" on qna_threads for insert to authenticated
  with check (user_id = (select auth.uid()) and status = 'RECEIVED');
create policy "users read their own" on qna_messages for select to authenticated
  using (thread_id in (select id from qna_threads));
create policy "operators answer" on qna_threads to authenticated using ((select is_admin()));
create policy "operators answer" on qna_messages to authenticated using ((select is_admin()))
  with check ((select is_admin()) and user_id = (select auth.uid()) and is_admin_message);
-- Support no longer looks at closed inquiries, so users cannot write there.
create policy "users write into their open inquiries" on qna_messages for insert to authenticated
  with check (
    user_id = (select auth.uid()) and not is_admin_message
    and thread_id in (select id from qna_threads where upper(status) <> 'RESOLVED'));
create policy "users read their own" on qna_attachments for select to authenticated
  using (message_id in (select id from qna_messages));
create policy "users attach files to their messages" on qna_attachments for insert to authenticated
  with check (message_id in (
    select message.id from qna_messages message join qna_threads thread on thread.id = thread_id
    where message.user_id = (select auth.uid()) and (upper(status) <> 'RESOLVED' or (select is_admin()))));

-- Users can only mark their notifications as read.
create policy "users mark their own as read" on user_notifications for update to authenticated
  using (user_id = (select auth.uid()));
revoke update on user_notifications from anon, authenticated;
grant update (is_read, read_at) on user_notifications to authenticated;
