#include "app/views/worldmap/heronode.h"

#include "app/controls/keepcurrent.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/city.h"
#include "record/warmap.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

bool IsInArmy(int64_t army, int64_t team) {
    return OneRecord<record::dsArmy>({.dataId = army}) &&
           OneRecord<record::dsArmyteam>({.armyId = army, .teamId = team});
}

// Why the team can't fight on the map; "" if it can.
const char* StatusOf(int64_t team) {
    if (Soldiers().GetTeamFightPower(team) == 0) return "无士兵";
    const auto war = OneRecord<record::wararmy>({.teamId = team, .armyPlayerId = PlayerId()});
    if (war && (war->moveEndTime() != 0 || war->status() < 0)) return "国战中";
    for (const auto& raid : AllRecords<record::raidarmy>({.raidPlayerType = 0, .raidPlayerId = PlayerId()}))
        if (IsInArmy(raid->dsArmyId(), team)) return "掠夺中";
    const auto raid = PlayerRaidRecord();
    return raid && raid->defenceArmyId() > 0 && IsInArmy(raid->defenceArmyId(), team) ? "驻防中" : "";
}

PtrTo<record::hero> HeroOf(const PtrTo<record::team>& team) {
    return team ? GetRecord<record::hero>(team->heroId()) : nullptr;
}

std::string FigureFolder(const PtrTo<record::hero>& hero) {
    const config::hero tmpl = GetManager<HeroManager>().GetHeroTemplate(hero->tmplId());
    return "skeleton/war/" + tmpl.walkid(tmpl.resid());
}

const ViewClass heroNodeView{"worldmap.heronode", {.layout = "ui/worldmap/hero_node.csb"}, Make<HeroNode>};

}  // namespace

std::vector<std::string> HeroNode::FigureResources() {
    std::vector<std::string> tags;
    for (const auto& team : AllRecords<record::team>())
        if (const auto hero = HeroOf(team)) tags.push_back(FigureFolder(hero) + ".skeleton");
    return tags;
}

void HeroNode::onCreate(CallArgs args) {
    index = args[0].Int();
    figure = std::make_unique<MapFigure>(*this, *ndHero, *args.GetOrThrow<Node>(1, "the map's node"),
                                         static_cast<float>(args[2].Number()));
    onUpdate();
}

void HeroNode::onUpdate() {
    const KeepCurrent kept(*this, [this] { onUpdate(); });
    const auto team = OneRecord<record::team>({.pos = index});
    const auto hero = HeroOf(team);
    figure->Show(hero ? FigureFolder(hero) : "");
    figure->SetVisible(team != nullptr);
    if (team) {
        const std::string status = StatusOf(team->dataId());
        lbStatus->SetVisible(!status.empty());
        lbStatus->SetText(GetDesc(status));
    }
}
