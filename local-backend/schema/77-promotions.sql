-- The running campaigns, for the store and the home page.

create function server.promotion_page(p_items jsonb, p_is_home boolean) returns jsonb language sql as $$
  select jsonb_build_object(
    'items', coalesce(p_items, '[]'),
    'total_count', jsonb_array_length(coalesce(p_items, '[]'))::text,
    'next_cursor', null,
    'snapshot_at', clock_timestamp(),
    'campaign_owned_home_banner_ids',
      (select coalesce(jsonb_agg(id order by id), '[]') from banner where promotion_campaign_owned and p_is_home))
$$;

create function server.home_creative(p_campaign uuid) returns jsonb language sql as $$
  select jsonb_build_object(
    'banner_id', id, 'title', title, 'image', image, 'thumbnail', thumbnail, 'link', link, 'duration', duration)
  from banner where promotion_campaign_id = p_campaign and deleted_at is null order by "order", id limit 1
$$;

create function get_active_promotion_campaigns_v2(p_surface text) returns jsonb
  language sql security definer set search_path = public as $$
  select server.promotion_page(jsonb_agg(jsonb_build_object(
    'campaign_id', id, 'campaign_version_id', version_id, 'code', code, 'display_name', display_name,
    'multiplier_tenths', multiplier_tenths, 'event_starts_at', start_at, 'event_ends_at', end_at,
    'repeat_iso_dows', repeat_iso_dows,
    'home_creative', case when p_surface = 'HOME' then server.home_creative(id) end) order by start_at, id),
    p_surface = 'HOME')
  from server.running_campaigns(now())
$$;

-- For older applications, which expect `extra_bonus_bps` instead of a multiplier.
create function get_active_promotion_campaigns(surface text) returns jsonb
  language sql security definer set search_path = public as $$
  select server.promotion_page(jsonb_agg(jsonb_build_object(
    'campaign_id', id, 'campaign_version_id', version_id, 'code', code, 'display_name', display_name,
    'extra_bonus_bps', (multiplier_tenths - 10) * 1000, 'window_starts_at', start_at, 'window_ends_at', end_at,
    'show_in_store', true, 'show_home_banner', creative is not null, 'home_creative', creative) order by start_at, id),
    surface = 'HOME')
  from server.running_campaigns(now()), lateral (select server.home_creative(id) as creative) banner
$$;
