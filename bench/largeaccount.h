// A player's data on a full server: ten times as much as our development server sends.
#pragma once
#include "base/files.h"
#include "native/network.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/country.h"
#include "record/goods.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/social.h"
#include "record/warmap.h"
#include "rules/records/changes.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"
#include "tests/support/playerrecords.h"

// Adds this data to the player's records in the client, as if the server had sent it.
class LargeAccount {
  public:
    LargeAccount() : country_(OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()})->countryId()) {
        rows_.Watch("map", 1);
        for (const std::string& file : base::TheFiles().List("config/heros"))
            if (const int64_t id = std::atoll(file.c_str())) heroes_.push_back(id);
        AddItemTypes();
    }

    void SendRecords() {
        constexpr int64_t heroes = 500, lines = 20000, letters = 1000, armies = 500, members = 300;
        const int64_t now = rows_.Now();
        Add<record::hero>(heroes, [&](int64_t i) {
            return record::hero::Fields{.tmplId = HeroTemplateId(i), .level = 1 + i % 60, .star = i % 5};
        });
        Add<record::heroskill>(3 * heroes, [&](int64_t i) {
            return record::heroskill::Fields{
                .heroId = firstId + i / 3, .pos = 1 + i % 3, .tmplId = 63101, .level = 1 + i % 5};
        });
        Add<record::heroSoul>(std::ssize(heroes_), [&](int64_t i) {
            return record::heroSoul::Fields{.tmplId = HeroTemplateId(i), .stack = i};
        });
        Add<record::item>(itemTypes,
                          [](int64_t i) { return record::item::Fields{.tmplId = firstId + i, .stack = i}; });
        Add<record::equip>(
            heroes, [](int64_t i) { return record::equip::Fields{.tmplId = i % 2 ? 1040001 : 2030001}; });
        Add<record::talk>(lines, [&](int64_t i) { return ChatLine(i, now - 20 * (lines - i)); });
        Add<record::mail>(letters, [&](int64_t i) {
            return record::mail::Fields{
                .type = 2 + i % 3, .time = now - 60 * i, .name = "活动奖励", .desc = ChatText(3 * i)};
        });
        Add<record::wararmy>(armies, [&](int64_t i) {
            const int64_t home = 1 + i % 3;
            return record::wararmy::Fields{.armyPlayerId = firstId + i,
                                           .heroTmplId = HeroTemplateId(i),
                                           .cityId = home,
                                           .pathKey = BuildPathKey(home, 100 * home + 1 + 3 * (i % 3)),
                                           .moveEndTime = now + 600 + i,
                                           .name = LordName(i)};
        });
        Add<record::guildmember>(members, [&](int64_t i) {
            return record::guildmember::Fields{.memPlayerId = firstId + i,
                                               .guildId = 1,
                                               .name = LordName(i),
                                               .level = 1 + i % 60,
                                               .authority = 1};
        });
        Add<record::guildtalk>(letters, [&](int64_t i) {
            return record::guildtalk::Fields{.guildId = 1,
                                             .time = now - 60 * i,
                                             .type = 1,
                                             .talkPlayerId = firstId + i % members,
                                             .talkPlayerName = LordName(i % members),
                                             .content = ChatText(i)};
        });
        Add<record::countryreslog>(letters, [&](int64_t i) {
            return record::countryreslog::Fields{.logTime = now - 60 * i, .content = ChatText(i)};
        });
        Deliver();
        DispatchPlayerDataChangeImmediately("loggedIn");
    }
    void SendChatLine() {
        rows_.Add<record::talk>(ChatLine(3, rows_.Now()));
        Deliver();
    }
    void SendRankings() {
        constexpr int64_t lords = 3000;
        for (const char* ranking : {"rankLevel", "rankFightPowerHistroy"})
            Add<record::rankLevel>(
                lords,
                [&](int64_t i) {
                    return record::rankLevel::Fields{.rank = 1 + i,
                                                     .rankPlayerId = firstId + i,
                                                     .rankPlayerName = LordName(i),
                                                     .rankPlayerLevel = 60 - i / 50,
                                                     .countryId = country_,
                                                     .fightPowerHistroy = 10 * (lords - i)};
                },
                ranking);
        Deliver();
    }

  private:
    // Ids beyond those of the server.
    static constexpr int64_t itemTypes = 3000, firstId = 1'000'000;

    // Adds templates of items that our tables don't contain, each in a file of its own.
    static void AddItemTypes() {
        const std::string folder = base::TheFiles().WritablePath() + "kinds/",
                          known = *base::TheFiles().Read("config/item/1001.lua");
        for (int64_t id = firstId; id < firstId + itemTypes; ++id) {
            std::string row = known;
            row.replace(row.find("id=1001"), 7, "id=" + std::to_string(id));
            base::Files::WritePath(folder + "config/item/" + std::to_string(id) + ".lua", row);
        }
        base::TheFiles().AddSearchPath(folder);
    }
    // Returns the text of a chat line. Every third one is long, and two thirds of the long ones contain an
    // emoticon.
    static std::string ChatText(int64_t i) {
        std::string words = "有人一起攻城吗？";
        if (i % 3 == 0)
            words +=
                "新人求指点，酒馆里的英雄先招哪一个比较好？我现在有一些金币，不知道是先升城堡还是先练兵" +
                std::to_string(i);
        if (i % 9 < 6 && i % 3 == 0) words += "[" + std::to_string(i % 40 + 1) + "]";
        return words;
    }
    static std::string LordName(int64_t i) { return "Lord " + std::to_string(i); }
    static record::talk::Fields ChatLine(int64_t i, int64_t time) {
        return {.type = 1,
                .time = time,
                .talkPlayerId = i % 500,
                .talkPlayerName = LordName(i % 500),
                .content = ChatText(i),
                .countryId = 1 + i % 3};
    }
    int64_t HeroTemplateId(int64_t i) const { return heroes_[static_cast<size_t>(i) % heroes_.size()]; }

    template <class Kind>
    void Add(int64_t count, const std::function<typename Kind::Fields(int64_t)>& fieldsOf,
             const std::string& tag = Kind::recordTag) {
        for (int64_t i = 0; i < count; ++i) {
            typename Kind::Fields fields = fieldsOf(i);
            fields.dataId = firstId + i;
            rows_.Add(tag, fields);
        }
    }
    void Deliver() {
        for (const TqrNetMsg& changes : rows_.TakeChanges()) NetWork::getInstance()->Deliver(changes);
    }

    PlayerRecords rows_{PlayerId()};
    const int64_t country_;
    std::vector<int64_t> heroes_;
};
