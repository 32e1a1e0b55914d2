return {
    Rank_Request = { "Describe this", "ranking:s" },
}
