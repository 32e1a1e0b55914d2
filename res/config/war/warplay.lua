{ afterPlay = { { type = 1, param = { "campaignmap.mapscene" } } } }
