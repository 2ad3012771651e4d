-- Deletes an account with its candy and personal data. Idempotent. Purchases stay, as the law requires, and so do
-- votes, which have counted, and devices, which show whether a user has several accounts.
create function server.withdraw(p_user uuid) returns void language plpgsql as $$
declare
  name text;
  operation uuid;
begin
  perform pg_advisory_xact_lock(server.account_lock(p_user));
  perform server.make_profile(p_user);
  perform server.lock_wallet(p_user);
  if exists (select from user_profiles where id = p_user and deleted_at is not null) then return; end if;

  insert into candy_operations (user_id) values (p_user) returning id into operation;
  perform server.spend_candy(
    p_user, (select coalesce(sum(delta), 0)::bigint from candy_ledger where user_id = p_user),
    '{STAR_CANDY, BONUS_STAR_CANDY, COTTON_CANDY}', operation, 'WITHDRAWAL');

  delete from posts post where user_id = p_user and is_temporary and not server.has_replies_or_reports(post);
  update posts set deleted_at = now() where user_id = p_user;
  update comments set deleted_at = now() where user_id = p_user;
  update boards set request_message = null where creator_id = p_user;
  delete from server.withheld_words where user_id = p_user;

  delete from library_image where library_id in (select id from library where user_id = p_user);
  delete from goonghap_results_i18n where goonghap_id in (select id from goonghap_results where user_id = p_user);
  delete from qna_attachments where message_id in (
    select message.id from qna_messages message join qna_threads thread on thread.id = thread_id
    where thread.user_id = p_user);
  delete from qna_messages where thread_id in (select id from qna_threads where user_id = p_user);
  foreach name in array array[
    'library', 'goonghap_results', 'qna_threads', 'artist_user_bookmark', 'celeb_bookmark_user', 'post_scraps',
    'user_blocks', 'user_notifications', 'push_tokens'
  ] loop
    execute format('delete from %I where user_id = $1', name) using p_user;
  end loop;
  delete from article_image_user where id = p_user;
  delete from user_agreement where id = p_user;
  delete from storage.objects where owner = p_user;

  update user_profiles set
    email = null, nickname = null, avatar_url = null, country_code = null, language = null, gender = null,
    birth_date = null, birth_time = null, is_admin = false, is_super_admin = false, updated_at = now(), deleted_at = now()
  where id = p_user;
  -- The application shows users when they can rejoin. Until then a sign-in with the same provider finds the old
  -- account.
  update auth.users set raw_user_meta_data = '{}', forgotten_at = now() + interval '30 days' where id = p_user;
end $$;
