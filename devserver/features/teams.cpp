// Teams are formed and filled from the reserve.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"

namespace dev {

namespace {

script::Table DrillGround(World& world) {
    return Config("home/troops").Sub(LevelOfFunc(world, CityMgr::BuildingFunc_Team));
}

// What the hero leads by template, level and star; equipment and talents are left to the real server.
int64_t SlotSize(World& world, const Row& team) {
    Row& hero = world.Must("hero", {{"dataId", team.Int("heroId")}});
    return static_cast<int64_t>(
        Heroes().GetHeroAttrs(0, hero.Int("tmplId"), static_cast<int>(hero.Int("star")),
                              static_cast<int>(hero.Int("level")), false)["soldiers"]);
}

void Dismiss(World& world, Row& slot) {
    AddReserve(world, slot.Int("tmplId"), slot.Int("level"), slot.Int("amount"));
    world.Delete(slot);
}

void Fill(World& world, Row& team, int64_t tmplId, int64_t level, int64_t pos) {
    script::Table limits = DrillGround(world);
    Need(pos >= 1 && pos <= 5, "部队栏位未开启");
    Row* slot = world.One("teamsoldier", {{"teamId", team.id()}, {"pos", pos}});
    if (slot && (slot->Int("tmplId") != tmplId || slot->Int("level") != level)) {
        Dismiss(world, *slot);
        slot = nullptr;
    }
    if (!slot) {
        Need(static_cast<int64_t>(world.All("teamsoldier", {{"teamId", team.id()}}).size()) <
                 limits.Int("tSoldierTmplLimit"),
             "部队栏位未开启");
        int64_t rare = 0;
        auto isRare = [](int64_t id) {
            return Soldiers().GetSoldierTemplate(id).Int("race") == SoldierManager::SpRace;
        };
        for (Row* other : world.All("teamsoldier", {{"teamId", team.id()}})) {
            Need(other->Int("tmplId") != tmplId, "部队中已有该兵种");
            rare += isRare(other->Int("tmplId"));
        }
        Row& hero = world.Must("hero", {{"dataId", team.Int("heroId")}});
        int64_t allowed =
            limits.Int("spRaceLimit") + Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("spRaceLimit");
        Need(!isRare(tmplId) || rare < allowed, "稀有兵种已达上限");
        int64_t amount = TakeReserve(world, tmplId, level, SlotSize(world, team));
        Need(amount > 0, "没有后备兵力");
        world.Add(
            "teamsoldier",
            {{"teamId", team.id()}, {"pos", pos}, {"tmplId", tmplId}, {"level", level}, {"amount", amount}});
    } else {
        slot->Add("amount", TakeReserve(world, tmplId, level, SlotSize(world, team) - slot->Int("amount")));
    }
}

Row& TeamOf(Lord& lord, const TqrNetMsg& request) {
    return lord.Must("team", {{"dataId", request.ReadLLong()}});
}

const On create{MSG_TAG::Team_Create, [](Lord& lord, const TqrNetMsg& request) {
                    World& world = lord;
                    Row& hero = world.Must("hero", {{"dataId", request.ReadLLong()}});
                    int64_t pos = request.ReadLLong();
                    Need(pos >= 1 && pos <= DrillGround(world).Int("team"), "需要提升校场等级");
                    Need(!world.One("team", {{"heroId", hero.id()}}), "该英雄在队伍中");
                    if (Row* team = world.One("team", {{"pos", pos}}))
                        team->Set("heroId", hero.id());
                    else
                        world.Add("team", {{"pos", pos}, {"heroId", hero.id()}});
                    lord.Reply(request, "");
                }};

const On destroy{MSG_TAG::Team_Destroy, [](Lord& lord, const TqrNetMsg& request) {
                     Row& team = TeamOf(lord, request);
                     for (Row* slot : lord.All("teamsoldier", {{"teamId", team.id()}}))
                         Dismiss(lord, *slot);
                     lord.Delete(team);
                     lord.Reply(request, "");
                 }};

const On add{MSG_TAG::Team_AddSoldier, [](Lord& lord, const TqrNetMsg& request) {
                 Row& team = TeamOf(lord, request);
                 int64_t tmplId = request.ReadLLong(), level = request.ReadLLong();
                 Fill(lord, team, tmplId, level, request.ReadLLong());
                 lord.Reply(request, "");
             }};

const On addMany{MSG_TAG::Team_AddMultSoldier, [](Lord& lord, const TqrNetMsg& request) {
                     for (int count = request.ReadCount(); count > 0; --count) {
                         Row& team = TeamOf(lord, request);
                         int64_t tmplId = request.ReadLLong(), level = request.ReadLLong();
                         Fill(lord, team, tmplId, level, request.ReadLLong());
                     }
                     lord.Reply(request, "");
                 }};

const On remove{MSG_TAG::Team_RemoteSoldier, [](Lord& lord, const TqrNetMsg& request) {
                    Row& team = TeamOf(lord, request);
                    Dismiss(lord,
                            lord.Must("teamsoldier",
                                                 {{"teamId", team.id()}, {"tmplId", request.ReadLLong()}}));
                    lord.Reply(request, "");
                }};

const On swap{MSG_TAG::Team_Swap, [](Lord& lord, const TqrNetMsg& request) {
                  const int64_t a = request.ReadLLong(), b = request.ReadLLong();
                  Row *first = lord.One("team", {{"pos", a}}),
                      *second = lord.One("team", {{"pos", b}});
                  if (first) first->Set("pos", b);
                  if (second) second->Set("pos", a);
              }};

const On move{MSG_TAG::Team_ChangePos, [](Lord& lord, const TqrNetMsg& request) {
                  Row& team = TeamOf(lord, request);
                  int64_t from = request.ReadLLong(), to = request.ReadLLong();
                  Need(to >= 1 && to <= 5, "部队栏位未开启");
                  Row* other = lord.One("teamsoldier", {{"teamId", team.id()}, {"pos", to}});
                  lord.Must("teamsoldier", {{"teamId", team.id()}, {"pos", from}}).Set("pos", to);
                  if (other) other->Set("pos", from);
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev
