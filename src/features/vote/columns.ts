/** What is read of a candidate: a row of the ranking, and the dialogs that open from it. */
export const CANDIDATE =
  'id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image)'

/** What cards know of a vote. Its page begins with that, and takes votes before it has read the rest. */
export const VOTE = 'id,title,main_image,area,start_at,stop_at,vote_category,is_partnership,partner,reward(id,title)'
