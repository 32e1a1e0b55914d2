#include "devserver/newlord.h"

#include "base/files.h"
#include "devserver/economy.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/journey.h"
#include "devserver/features/mail.h"
#include "devserver/features/raids.h"
#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/markup.h"
#include "devserver/played.h"
#include "message/heroes.h"
#include "message/smithy.h"
#include "record/army.h"
#include "record/country.h"
#include "record/goods.h"
#include "record/season.h"
#include "record/social.h"
#include "record/world.h"
#include "row/city.h"
#include "rules/army/teammgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/playermgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/mapmanager.h"
#include "script/script.h"

namespace dev {
namespace {

script::Table Rows(const char* file) {
    return script::Evaluate(
               base::Files::ReadPath(base::Files::SourcePath(std::string("devserver/world/") + file))
                   .value_or(""),
               file)
        .AsTable();
}

void AddFirstTeam(Lord& lord) {
    constexpr int64_t firstHero = 311, footmen = 1101, archers = 1102;
    Give(lord, {{DROP_TYPE::Hero, firstHero, 1}});
    const auto& team = lord.Add<record::team>({.pos = 1, .heroId = lord.FindOrThrow<record::hero>().id()});
    lord.Add<record::teamsoldier>(
        {.teamId = team.id(), .pos = 1, .tmplId = footmen, .level = 1, .amount = 60});
    lord.Add<record::teamsoldier>(
        {.teamId = team.id(), .pos = 2, .tmplId = archers, .level = 1, .amount = 40});
    auto& place = lord.FindOrThrow<record::map>();
    const auto land = Maps().GetMapConfig(place.mapId());
    const base::Vec2 start = land->TileCenter(land->startpos);
    place.Set({.posX = static_cast<int64_t>(start.x), .posY = static_cast<int64_t>(start.y)});
}

// ---- demo accounts: "lord", "lord30", "lord30 Bran"

struct DemoAccount {
    int64_t level;
    std::string name;
};

std::optional<DemoAccount> ParseDemoAccount(const std::string& account) {
    const std::string prefix = "lord", digits = "0123456789", blank = " ";
    if (!account.starts_with(prefix)) return {};
    constexpr int64_t usual = 12;
    const size_t end = std::min(account.find_first_not_of(digits, prefix.size()), account.size()),
                 name = account.find_first_not_of(blank, end);
    const int64_t level = end > prefix.size() ? std::atoll(account.c_str() + prefix.size()) : usual;
    return DemoAccount{std::min<int64_t>(level, GetManager<PlayerMgr>().MaxLevel()),
                       name == std::string::npos ? "L" + account.substr(1) : account.substr(name)};
}

// Returns the country for the next demo account. The countries are assigned in turn, so that lords of
// different countries can raid each other.
int64_t NextCountry(Realm& realm) {
    constexpr int64_t countries = 3;
    const std::string visitors = "visitors";
    return (realm.NextNumber(visitors) - 1) % countries + 1;
}

void EquipHero(Lord& lord, const record::hero& hero) {
    constexpr int64_t sword = 1040001, armour = 2030001, book = 63101;
    for (int64_t piece : {sword, armour})
        SendRequest(lord,
                    request::Equip_Equip{.equipId = lord.FindOrThrow<record::equip>({.tmplId = piece}).id(),
                                         .heroId = hero.id()});
    SendRequest(lord, request::Hero_LearnSkill{.heroId = hero.id(), .pos = 1, .skillTmplId = book});
}

// Fills the teams with soldiers a few levels above the guards that the lord meets.
void FillTeams(Lord& lord, int64_t level) {
    lord.SendChanges();
    constexpr int64_t ahead = 9;
    TrainAll(lord, GuardsFor(level) + ahead, 0);
    for (const auto* team : lord.All<record::team>())
        RaiseStacks(lord, *team, 1, Teams().SlotCapacity(GetRecord<record::team>(team->id())));
}

void SetUpDemoAccount(Lord& lord, const DemoAccount& demo) {
    constexpr int64_t title = 2;
    for (const char* profile : {"player", "dsplayerinfo"}) lord.FindOrThrow(profile).Set("name", demo.name);
    lord.FindOrThrow<record::map>().Set({.inCity = 1});
    RaidStateOf(lord).Set({.raids = learningRaids});
    GoToWar(lord, demo.level, NextCountry(lord.realm()));
    RaiseToLevel(lord, demo.level);
    Give(lord, ReadDrops(Rows("visitor.lua")));
    EquipHero(lord, lord.FindOrThrow<record::hero>(
                        {.dataId = lord.FindOrThrow<record::team>({.pos = 1}).heroId()}));
    FillTeams(lord, demo.level);
    ConquerEasyPlaces(lord, demo.level);
    auto& joiner = Joiner(lord);
    joiner.Set({.totalDevote = 900, .devote = 260, .workId = title, .firstEnter = 1});
    const int64_t capital = Country(lord).homeCity();
    for (int64_t city : {capital, 100 * capital + 1}) GiveFief(lord, city);
}

}  // namespace

void AddRows(Lord& lord, const script::Table& tags) {
    for (const script::Entry& tag : tags.Entries())
        for (const script::Entry& row : tag.value.AsTable().Entries()) {
            Fields fields;
            for (const script::Entry& field : row.value.AsTable().Entries())
                fields.push_back({field.key.Text(), Datum::From(field.value)});
            lord.Add(tag.key.Text(), fields);
        }
}

void SetUpNewLord(Lord& lord) {
    ScopedRecordSource scope(lord);
    script::SetGlobal("playerId", lord.playerId());
    script::SetGlobal("now", lord.Now());
    if (!lord.FindOne<record::talk>()) {
        AddRows(lord, Rows("talk.lua"));
        for (auto* line : lord.All<record::talk>()) line->Set({.content = MarkServerText(line->content())});
    }
    AddRows(lord, Rows("newlord.lua"));
    for (const char* profile : {"player", "dsplayerinfo"})
        lord.FindOrThrow(profile).Set("name", DefaultName(lord));
    AddFirstTeam(lord);
    Send(lord, {.name = "欢迎来到王国",
                .text = "领主大人，愿您的城池日益繁荣。这是我们的一点心意。",
                .gifts = {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 100}}});
    if (const auto demo = ParseDemoAccount(lord.account)) SetUpDemoAccount(lord, *demo);
}

}  // namespace dev
