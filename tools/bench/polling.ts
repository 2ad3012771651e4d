/** Fetches the same totals as the page of a vote that has ended, and renders nothing. */
const fetchTotals = async () => {
  const voteId = new URLSearchParams(location.search).get('vote')
  const response = await fetch(`/rest/v1/vote_item?select=id%2Cvote_total&vote_id=eq.${voteId}&deleted_at=is.null`)
  await response.json()
}

setInterval(() => void fetchTotals(), 5_000)
