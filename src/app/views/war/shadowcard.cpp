#include "app/views/war/shadowcard.h"

#include "app/controls/binding.h"
#include "config/warmap.h"
#include "record/army.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

void ShadowCard::Show(const CityShadows::Shadow& shadow) {
    const auto& team = *shadow.team;
    if (!head_) head_ = AddHeroHead(*ndHero, 0.8f);
    head_->Update(
        script::Table::New(
            {{"tmplId", team.heroTmplId()}, {"level", team.heroLevel()}, {"star", team.heroStar()}}),
        {.removable = true});
    SetLocalString(*lbLocate, GetDesc(War().GetWarMapTmpl(shadow.city).name()));
    int64_t alive = 0, all = 0;
    for (const auto& stack : AllRecords<record::dsArmyteamsoldier>({.teamId = team.dataId()})) {
        all += stack->amount();
        alive += stack->amount() - stack->deadAmt();
    }
    lyHp->SetVisible(alive < all);
    if (alive >= all) return;
    pgHp->SetPercent(static_cast<float>(alive * 100) / static_cast<float>(all));
    SetLocalString(*lbHp, alive * 100 / all);
}

namespace {
const ViewClass shadowCardView{"war.shadowcard",
                               {.layout = "ui/campaign_battle/nation/nation_cityinfo_phantom_node.csb"},
                               Make<ShadowCard>};
}
