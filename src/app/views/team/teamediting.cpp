// The team page's changes to a formation, and their requests.
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/views/team/uiteampage.h"
#include "message/teams.h"
#include "record/army.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teamstate.h"

void UITeamPage::Send(const TqrNetMsg& request) {
    ++lockData;
    auto answered = WeakCallback([this] {
        --lockData;
        Refresh();
    });
    // The records may arrive after the reply. Until then the page would show the previous troops and let the
    // player change those.
    auto agreed = [answered, haveCome = ChangedSinceNow("teamsoldier")] { AwaitRecords(haveCome, answered); };
    AskServerInBackground(request, agreed, answered);
}

void UITeamPage::addSoldier(const Formation::Kind& kind, int place) {
    const std::string refusal = formation.WhyNotAdd(team, kind, place);
    if (!refusal.empty()) return FloatMsg(refusal, false);
    formation.Add(team, kind, place);
    Send(request::Team_AddSoldier{
        .teamId = team->dataId(), .tmplId = kind.tmplId, .level = kind.level, .pos = place});
}

void UITeamPage::changeSoldier(int from, int to) {
    if (!team) return;
    formation.Move(team, from, to);
    Send(request::Team_ChangePos{.teamId = team->dataId(), .from = from, .to = to});
}

void UITeamPage::removeSoldier(int place) {
    const Formation::Troops& troops = formation.Of(team);
    auto troop = troops.find(place);
    if (troop == troops.end()) return;
    int64_t tmplId = troop->second.kind.tmplId;
    formation.Remove(team, place);
    Send(request::Team_RemoteSoldier{.teamId = team->dataId(), .tmplId = tmplId});
}

void UITeamPage::AddSoldiers(const Formation::Plan& plan) {
    for (const auto& [kind, place] : plan.additions) addSoldier(kind, place);
    if (plan.outcome == Formation::Outcome::Full) FloatMsg("士兵已满", true);
    if (plan.outcome == Formation::Outcome::Lacking) FloatMsg("当前没有后备兵力，请去兵营造兵", true);
}

void UITeamPage::AutoAdd() {
    if (!team) return FloatMsg("尚未添加英雄", false);
    if (TeamState::Of(*team).IsClosedToSoldiers()) return FloatMsg("队伍正在忙碌中", false);
    AddSoldiers(formation.PlanFillingTeam(team));
    CheckSoldierAnimation();
}

bool UITeamPage::IsCanAutoAdd() {
    return team && TeamState::Of(*team).IsFree() && !formation.PlanFillingTeam(team).additions.empty();
}

void UITeamPage::AutoRecover() {
    if (!team) return FloatMsg("尚未添加英雄", false);
    AddSoldiers(PlanRefill(formation, team));
}

void UITeamPage::AutoAddAndRefresh() {
    AutoAdd();
    SetTeamIndex(m_nTeamIdx);
    CheckSoldierAnimation();
}

void UITeamPage::CheckSoldierAnimation() {
    for (const auto& card : cards)
        if (card->IsVisible() && card->CheckNotFullAnimation()) return;
}

void UITeamPage::StopSoldierAnimation() {
    for (const auto& card : cards) card->StopAnimation();
}
