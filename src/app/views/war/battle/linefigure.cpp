#include "app/views/war/battle/linefigure.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timelineutil.h"
#include "app/views/base/dropwidgets.h"
#include "record/battles.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using engine::Node;

void LineFigure::ShowTeamInLine(const PtrTo<record::warbattleteam>& battleTeam, bool hasThrower) {
    ShowTeam(WarTeam::Of(battleTeam), battleTeam->isDefence() != 0);
    team.ownerLevel = team.level;
    PlaceName();
    ShowReward();
    ndCar->SetVisible(hasThrower);
    carLv->SetVisible(hasThrower);
    Mirror(*ndCar, soldierScaleX);
    Mirror(*carLv, soldierScaleX);  // mirrored back, so that it is readable
    carLv->SetText(GetDesc("Lv.{1}", battleTeam->warChariot()));
    if (hasThrower)
        SetSkeletonAnima(*ndCar, "skeleton/war/stonethrow", HasFireShot() ? "idle_fire" : "idle_stone");

    const int64_t crossbow = battleTeam->crossBow();
    ndNuCar->SetVisible(crossbow > 0);
    nuCarLv->SetVisible(crossbow > 0);
    Mirror(*ndNuCar, soldierScaleX);
    Mirror(*nuCarLv, soldierScaleX);
    nuCarLv->SetText(GetDesc("Lv.{1}", crossbow));
    if (crossbow > 0) SetSkeletonAnima(*ndNuCar, SkeletonOrDefault("skeleton/weapon/", "32"), "idle");
}

bool LineFigure::HasFireShot() const {
    return team.record->warChariot() > 0 && team.record->warChariotUsed() == 0;
}

void LineFigure::ShowReward() {
    const script::Table drop = team.dropkeyId > 0 ? War().GetWarCityNpcDropCofig(team.dropkeyId) : nullptr;
    lyRwd->SetVisible(static_cast<bool>(drop));
    if (drop) SetDrop(Drop(drop), {.icon = &*ndRwdIcon, .amount = &*lbRwdVal, .keepsAmount = true});
}

void LineFigure::HideLabels() {
    for (Node* sign : std::initializer_list<Node*>{&*ndTitle, &*imgShadow, &*lyRwd, &*carLv, &*nuCarLv})
        sign->SetVisible(false);
}

void LineFigure::updateCost() {
    double all = 0, alive = 0;
    for (const auto& stack : AllRecords<record::warbattleteamsoldier>({.teamId = team.dataId})) {
        all += stack->amount();
        alive += stack->amount() - stack->deadAmt();
    }
    bgHpBar->SetVisible(alive < all);
    if (alive < all) hpBar->SetPercent(static_cast<float>(100 * alive / all));
}

void LineFigure::updateKeepWin(int64_t wins) {
    if (wins <= 0 || wins == keepWin || !GetRecord<record::warbattleteam>(team.dataId)) return;
    keepWin = wins;
    SetLocalString(*lbWinAmt, wins);
    PlayTimeline(*this, "keepWin", [] {});
}
