-- Builds that a store is reviewing: ["channel_version"] = function. These builds hide social functions and gift codes. The function can
-- change the channel tables of the settings.
{
}
