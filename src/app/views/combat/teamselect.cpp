#include "app/views/combat/teamselect.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/windowsize.h"
#include "app/views/hero/uiherohead.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"

using namespace engine;

void TeamChoice::ShowLeader(const PtrTo<record::team>& team) {
    SetLocalString(*labelFightPower, team ? std::floor(Soldiers().GetTeamFightPower(team->dataId())) : 0);
    if (const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr)
        ShowHero(*this, *nodeIcon, hero);
}

void TeamSelect::ListTeams(const script::Table& teams, const script::Function& pick, const char* cardName) {
    constexpr float gap = 10, edges = 70;
    if (ndNone) ndNone->SetVisible(teams.Length() == 0);
    for (int i = 1; i <= teams.Length(); ++i) {
        const auto card = AppStatic->createViewAs<TeamChoice>(cardName, teams[i]);
        const float step = card->panelBG->GetSize().width + gap;
        card->SetPosition(step * (static_cast<float>(i) - static_cast<float>(teams.Length() + 1) / 2), 0);
        card->panelBG->OnClick([this, pick, team = teams[i]] {
            pick(team);
            CloseSecondaryView(*this);
        });
        FindOrAddCenterNode(*nodeSelect).AddChild(card);
        Node& window = *getResourceNode();
        ResizeWindow(window, {std::max(window.GetSize().width, step * static_cast<float>(i) + edges),
                              window.GetSize().height});
    }
    btnCancel->OnClick([this] { CloseSecondaryView(*this); });
}
