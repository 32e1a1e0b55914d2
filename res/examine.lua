-- Builds under review by a shop: ["channel_version"] = function. They hide social functions and gift codes. The function can
-- change the channel tables of the settings.
{
}
