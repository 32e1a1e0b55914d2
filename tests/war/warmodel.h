#pragma once
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/war/campaignmapmgr.h"
#include "support/playerworld.h"

// A season on the first map; the player fights for country 1, whose capital is city 1.
struct WarModel : PlayerWorld {
    void SetUp() override {
        PlayerWorld::SetUp();
        player = &Add<record::player>({.level = 20, .warGuide = 3});
        info =
            &Add<row::dsplayerinfo>({.infoPlayerId = 7, .countryId = 1, .warCount = 1, .warCampaignId = 1});
        season = &Add<record::wartime>(
            {.startTime = noon - 3600, .warStatus = 1, .warCamId = 1, .warTmplId = 1, .oreLevel = 5});
        for (int country = 1; country <= 3; ++country)
            Add<record::warcountry>(
                {.force = 100 * country, .countryId = country, .homeCity = country, .level = 2});
        joiner = &Add<record::warjoiner>({.warPlayerId = 7, .countryId = 1, .cityId = 1, .workId = 3});
        War();
        for (int64_t id : {1, 101, 102, 104, 106, 107, 108})
            cities[id] = &Add<record::warcity>({.cityId = id, .countryId = 1});
        for (int64_t id : {2, 103, 110, 111, 113, 116, 313})
            cities[id] = &Add<record::warcity>({.cityId = id, .countryId = 2});
        SendChanges();
        Reset();
    }
    using Path = CampaignMapMgr::Path;
    std::optional<Path> Way(int64_t from, int64_t to) { return War().GetMovePath(from, to, 1); }

    record::player* player;
    row::dsplayerinfo* info;
    record::wartime* season;
    record::warjoiner* joiner;
    std::map<int64_t, record::warcity*> cities;
};
