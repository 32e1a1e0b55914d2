return {
    Guild_ApplySkip = { "Describe this" },
    Guild_Member = { "Describe this", "player operation" },
    Guild_NoteDelete = { "Describe this", "guildnoteId" },
    Guild_NoteWrite = { "Describe this", "playerId place text:s" },
    Guild_TakeDevoteChest = { "Describe this" },
    Guild_TalkCreate = { "Describe this", "value1 text:s" },
}
