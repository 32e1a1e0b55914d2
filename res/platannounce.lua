-- Announcements at the login for single builds: ["channel_version"] = function, which can call BaseUtil.Announce(text).
{
    ["pelmoIOS_1.6"] = function() end,
}
