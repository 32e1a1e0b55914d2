return {
    countryresource_award_desc = "占领资源城池的国家，在征收期内把产出的资源收入国库，由国王封赏给成员。",
}
