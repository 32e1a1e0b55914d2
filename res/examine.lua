-- Builds that a shop reviews: ["channel_version"] = function. They hide social functions and gift codes; the function may
-- change the channel tables of the settings.
{
}
