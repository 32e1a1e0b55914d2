#include "app/views/war/battle/ownteams.h"

#include <stdexcept>

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/timeutil.h"
#include "app/views/team/tiredness.h"
#include "base/mismatch.h"
#include "config/heroes.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/marches.h"

static void HideUnusedButtons(const TeamPanel& panel) {
    for (const auto* part : {&panel.btRetreat, &panel.imgAdd, &panel.matchText})
        if (*part) (*part)->SetVisible(false);
}

void TeamPanel::Show(const record::team& team, const std::string& status, int64_t arrival) {
    HideUnusedButtons(*this);
    lbStatus->SetVisible(true);
    lbStatus->SetText(GetDesc(status));
    imgTimeStatus->SetVisible(true);
    lyTime->SetVisible(arrival > 0);
    arrival > 0 ? SetTimeCountDown(*lbTime, {}, arrival) : StopTimeCountDown(*lbTime);
    ShowTiredness(team);
    const auto hero = GetRecord<record::hero>(team.heroId());
    if (!hero) throw base::Mismatch("can't find team hero %d", team.heroId());
    SetIcon(*nodeIcon, "head/" + Heroes().GetHeroTemplate(hero->tmplId()).icon(),
            {.stencil = "clipping/herohead"});
}

void TeamPanel::Clear() {
    HideUnusedButtons(*this);
    for (engine::Node* part : {&*lyTime, &*imgTimeStatus, &*bgTired}) part->SetVisible(false);
    lbStatus->SetVisible(false);
    StopTimeCountDown(*lbTime);
    SetIcon(*nodeIcon, "");
}

void TeamPanel::ShowTiredness(const record::team& team) {
    const int64_t points = TiredPoints(team.tiredTime());
    bgTired->SetVisible(points > 0 || showsRested);
    if (!bgTired->IsVisible()) return;
    SetLocalString(*lbTired, points, 100);
    tiredBar->SetPercent(static_cast<float>(points));
    SetTiredColor(*lbTired, static_cast<double>(points));
    SetTiredColor(*tiredBar, static_cast<double>(points));
}

OwnTeam OwnTeamAt(int64_t cityId, const PtrTo<record::team>& team,
                  const std::function<std::string(const record::wararmy& army)>& statusInCity) {
    const PtrTo<record::wararmy> army =
        team ? OneRecord<record::wararmy>({.teamId = team->dataId(), .armyPlayerId = PlayerId()}) : nullptr;
    if (!army) return {team, nullptr, {}};
    if (const March march = MarchOf(*army); march.cityId > 0) {
        if (march.cityId == cityId) return {team, army, "行军中", march.arrival};
        return {team, nullptr, {}};
    }
    const std::string status = statusInCity && army->cityId() == cityId ? statusInCity(*army) : "";
    return {team, status.empty() ? nullptr : army, status};
}
