-- What the players of one build are told at their login: ["channel_version"] = function, which may call BaseUtil.Announce(text).
{
    ["pelmoIOS_1.6"] = function() end,
}
