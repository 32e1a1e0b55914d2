#include "rules/war/abyssmgr.h"

#include "config/arena.h"
#include "config/season.h"
#include "record/modes.h"
#include "record/player.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace {
const ManagerClass<AbyssMgr> abyssMgr{"abyss.abyssmgr"};
}  // namespace

int64_t AbyssMgr::Tier::CurrentLayer() const {
    if (IsCleared()) return layerTmpl.Length() + 1;
    return data ? data->layer() : 1;
}

AbyssMgr::Tier AbyssMgr::GetTier(int64_t tier) {
    return {getTmpl(tier), getLayerTmpl(tier), OneRecord<record::abyss>({.tmplId = tier})};
}

std::vector<AbyssMgr::Tier> AbyssMgr::getAbyssList() {
    std::vector<Tier> tiers;
    for (int id = 1; getTmpl(id); ++id) tiers.push_back(GetTier(id));
    return tiers;
}

AbyssMgr::Lock AbyssMgr::isLocked(int64_t tier) {
    const int64_t warLevel = War().GetWarCampaignTmpl().warLevel();
    return {warLevel < getTmpl(tier).warLevel(), warLevel};
}

std::string AbyssMgr::WarLevelName(int64_t tier) {
    return War().GetWarCampaignlvTmplByWarlevel(getTmpl(tier).warLevel()).name();
}

std::vector<AbyssMgr::Layer> AbyssMgr::getLayerList(int64_t id) {
    const Tier tier = GetTier(id);
    std::vector<Layer> layers;
    for (int layer = tier.layerTmpl.Length(); layer >= 1; --layer)
        layers.push_back({tier.layerTmpl.Sub(layer), tier.tmpl, tier.CurrentLayer()});
    return layers;
}

bool AbyssMgr::IsOpening() {
    const auto player = OneRecord<record::player>();
    return player && player->level() >= LogicGlobalDef.Int("Abyss_OpenLevel");
}

AbyssMgr::Tier::operator script::Value() const {
    return script::Table::New({{"tmpl", tmpl}, {"layerTmpl", layerTmpl}, {"data", data}});
}

AbyssMgr::Layer::operator script::Value() const {
    return script::Table::New({{"tmpl", tmpl}, {"abyssTmpl", abyssTmpl}, {"currentLayer", currentLayer}});
}

const script::Methods* AbyssMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"getTmpl", Method<&AbyssMgr::getTmpl>},           {"getLayerTmpl", Method<&AbyssMgr::getLayerTmpl>},
        {"getAbyssList", Method<&AbyssMgr::getAbyssList>}, {"isLocked", Method<&AbyssMgr::isLocked>},
        {"getLayerList", Method<&AbyssMgr::getLayerList>}, {"IsOpening", Method<&AbyssMgr::IsOpening>},
        {"IsHaveDot", Method<&AbyssMgr::IsHaveDot>},
    };
    return &methods;
}
