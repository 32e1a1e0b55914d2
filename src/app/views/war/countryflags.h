// The flags of the season's countries, of which one can be selected.
#pragma once
#include <functional>

#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "config/season.h"
#include "engine/button.h"
#include "packages/mvc/scope.h"
#include "rules/war/campaignmapmgr.h"

struct CountryFlag : Scope {
    Member<engine::Node> ndFlag{*this, "ndFlag"}, imgSelect{*this, "imgSelect"};
};

inline void ShowCountryFlags(const Members<CountryFlag>& flags,
                             const std::function<void(int country)>& choose) {
    const config::season season = War().GetWarCampaignTmpl();
    for (int country = 1; country <= flags.Count(); ++country) {
        flags[country].Root().SetVisible(!season || country <= season.countryAmt());
        flags[country].imgSelect->SetVisible(false);
        SetIcon(*flags[country].ndFlag, "nation/flag" + std::to_string(country));
        if (choose) flags[country].RootAs<engine::Button>().OnClick([choose, country] { choose(country); });
    }
}

// Puts the mark on the flag of the player's own country, or at the distance `apart` from it.
inline void MarkOwnFlag(const Members<CountryFlag>& flags, int64_t own, engine::Node& mark,
                        engine::Vec2 apart = {}) {
    bool hasFlag = own >= 1 && own <= flags.Count();
    mark.SetVisible(hasFlag);
    if (hasFlag) mark.SetPosition(PositionIn(*mark.Parent(), flags[static_cast<int>(own)].Root()) + apart);
}
