-- Of no use to a client. Of lords whom the server plays itself: when they do something next, and the hours in which they are awake.
return {
    played = "next wakes sleeps",
    invited = "time",  -- into an alliance by one of them
    greeted = "welcomed level title reignsUntil helped thanked",  -- what they have praised and thanked him for
    payorder = "buyerId tmplId money paidTime deliveredTime",
    earlierorder = "account:s tmplId",  -- of the server before this one
    giftcodeused = "pack times",
    partnergift = "time",
    aimbegun = "time",  -- when the goals of a lord's first seven days did
}
