#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "config/heroes.h"
#include "config/season.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

// A player's army in a city, with the player's war title.
class UIWarCityDetailNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, bgSelf{*this, "bgSelf"}, bgOther{*this, "bgOther"};
    Member<Text> lbTitle{*this, "lbTitle"}, labelLevel{*this, "labelLevel"},
        labelDevote{*this, "labelDevote"};

    void onUpdate(const script::Value& entry) {  // {joiner, army}, both records
        const script::Value joiner = entry["joiner"], army = entry["army"];
        const config::wartitle title = War().GetWarTitleTmpl(joiner["workId"].Int());
        lbTitle->SetText(GetDesc(title.name()));
        SetIcon(*ndIcon, "nation/noble" + title.icon("1"));
        SetLocalString(*labelLevel, joiner["name"], joiner["level"]);
        const config::hero hero = Heroes().GetHeroTemplate(army["heroTmplId"].Int());
        labelDevote->SetVisible(static_cast<bool>(hero));
        if (hero) SetLocalString(*labelDevote, GetDesc(hero.name()), army["fightPower"]);
        const bool isOwn = army["armyPlayerId"].Int() == PlayerId();
        bgSelf->SetVisible(isOwn);
        bgOther->SetVisible(!isOwn);
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"onUpdate", script::Method<&UIWarCityDetailNode::onUpdate>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass warCityDetailNodeView{"war.uiwarcitydetailnode",
                                      {.layout = "ui/campaign_battle/nation/nation_cityinfo_detail_node.csb"},
                                      Make<UIWarCityDetailNode>};

}  // namespace
