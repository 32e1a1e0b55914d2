{
    Mail_WarActivityCountryFightFailRatio = 0.5,
}
