#include "app/models/abyss/abyssmgr.h"

#include "app/controls/common/logicglobaldef.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/models/support/screens.h"

namespace {
const ManagerClass<AbyssMgr> manager{"abyss.abyssmgr"};
}

int64_t AbyssMgr::Tier::CurrentLayer() const {
    if (IsCleared()) return layerTmpl.Length() + 1;
    return data ? data->Int("layer") : 1;
}

AbyssMgr::Tier AbyssMgr::GetTier(int64_t tier) {
    return {getTmpl(tier), getLayerTmpl(tier), OneRecord("abyss", {{"tmplId", tier}})};
}

std::vector<AbyssMgr::Tier> AbyssMgr::getAbyssList() {
    std::vector<Tier> tiers;
    for (int id = 1; getTmpl(id); ++id) tiers.push_back(GetTier(id));
    return tiers;
}

AbyssMgr::Lock AbyssMgr::isLocked(int64_t tier) {
    const script::Table season = War().GetWarCampaignTmpl();
    const int64_t warLevel = season ? season.Int("warLevel") : 0;
    return {warLevel < getTmpl(tier).Int("warLevel"), warLevel};
}

std::string AbyssMgr::WarLevelName(int64_t tier) {
    const script::Table level = War().GetWarCampaignlvTmplByWarlevel(getTmpl(tier).Int("warLevel"));
    return level ? level.Text("name") : "";
}

std::vector<AbyssMgr::Layer> AbyssMgr::getLayerList(int64_t id) {
    const Tier tier = GetTier(id);
    std::vector<Layer> layers;
    for (int layer = tier.layerTmpl.Length(); layer >= 1; --layer)
        layers.push_back({tier.layerTmpl.Sub(layer), tier.tmpl, tier.CurrentLayer()});
    return layers;
}

bool AbyssMgr::IsOpening() {
    const RecordPtr player = OneRecord("player");
    return player && player->Int("level") >= LogicGlobalDef.Int("Abyss_OpenLevel");
}

void AbyssMgr::battlePrepare(TeamInfoList guards, const script::Table& layer, int64_t tier) {
    battle_.Prepare({.rules = battle::RULES::ALLWIN,
                     .source = "CombatSource_Abyss",
                     .map = static_cast<int>(layer.Int("fieldId")),
                     .seconds = layer.Number("maxTime")},
                    std::move(guards));
    battleTier_ = tier;
    PumpCombatListener();
}

void AbyssMgr::PumpCombatListener() {
    battle_.Choose({script::Function::Native([this](script::Args args) {
        CombatSetAtkArmy(ReadTeams(args[0].AsTable()), [answer = args[2].AsFunction()](bool ok) {
            if (answer) answer(ok);
            if (!ok) return;
            Combats().callback = [](const FieldPtr&) { EnterScene("abyss.uiabysslayer"); };
            EnterScene("combat.combatscene");
        });
        return script::Value();
    })});
}

void AbyssMgr::CombatSetAtkArmy(const TeamInfoList& teams, std::function<void(bool)> answer) {
    TqrNetMsg request(MSG_TAG::Abyss_Fight);
    request.Write(battleTier_);
    WriteTeamIds(request, teams);
    battle_.Begin(request, teams, std::move(answer));
}

const script::Methods* AbyssMgr::ScriptMethods() const {
    static const script::Methods methods{{"IsOpening", script::Method<&AbyssMgr::IsOpening>},
                                         {"IsHaveDot", script::Method<&AbyssMgr::IsHaveDot>}};
    return &methods;
}
