-- Of lords whom the server plays itself: when they do something next, the hours in which they are awake, their language.
return {
    played = "next wakes sleeps english",
}
