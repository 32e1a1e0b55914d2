return {
    Guide_Complete = { "Describe this", "id", reply = false },
}
