/** Asks for the same totals as the page of a vote that is over, and does nothing with them. */
const ask = async () => {
  const voteId = new URLSearchParams(location.search).get('vote')
  const answer = await fetch(`/rest/v1/vote_item?select=id%2Cvote_total&vote_id=eq.${voteId}&deleted_at=is.null`)
  await answer.json()
}

setInterval(() => void ask(), 5_000)
