-- Of no use to a client. Of lords whom the server plays itself: when they do something next, the hours in which they are awake, their language.
return {
    played = "next wakes sleeps english",
    invited = "time",  -- into an alliance by one of them
    payorder = "buyerId tmplId money paidTime deliveredTime",
    giftcodeused = "pack times",
    partnergift = "time",
    aimbegun = "time",  -- when the goals of a lord's first seven days did
}
