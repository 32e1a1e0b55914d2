return {
    player = "forgepos",
}
