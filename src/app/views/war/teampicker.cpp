#include "app/views/war/teampicker.h"

#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/windowsize.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/war/barrierteams.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teammgr.h"
#include "rules/army/tiredness.h"
#include "rules/war/warrecords.h"

using namespace engine;

void TeamPicker::Start(const char* rowView,
                       const std::function<bool(const record::team&, const record::wararmy&)>& stands) {
    constexpr float buttonsApart = 282;
    constexpr int wholeWidth = 3;  // cells
    for (Node* unused : {&*ndTrans, &*lbCost, &*btAutoAdd, &*ndMarch}) unused->SetVisible(false);
    if (const NodePtr buttons = BoundNode("ndNormal")) CenterVisibleNodes({buttons.get()}, {});
    CenterVisibleNodes({&*btClose, &*ndDispatch}, {}, buttonsApart);
    btClose->OnClick([this] { CloseSecondaryView(*this); });

    for (const auto& team : Teams().GetAllTeams()) {
        const auto army = WarArmyOf(*team);
        if (army && army->moveEndTime() == 0 && stands(*team, *army)) teams_.push_back(team);
    }
    if (!teams_.empty()) selTeamId = teams_.front()->dataId();

    list_ = New<ListView>(EnsureSize(*lyTeamList));
    list_->Setup({.viewName = rowView,
                  .cellSize = {cellWidth, 0},
                  .update =
                      [this](PickedTeam& row, const PtrTo<record::team>& team) {
                          row.onUpdate(team, team->dataId() == selTeamId);
                      },
                  .touched = [this](const RecordPtr& team) { onTap(team->dataId()); },
                  .horizontal = true});
    list_->SetAnchor({0, 0});
    lyTeamList->AddChild(list_);
    // With fewer teams the window is smaller, and the list is centered.
    const auto missing = static_cast<float>(std::max(0, wholeWidth - static_cast<int>(teams_.size())));
    Node& window = *getResourceNode();
    if (missing > 0) ResizeWindow(window, {window.GetSize().width - cellWidth, window.GetSize().height});
    list_->SetPosition(missing * cellWidth / 2, 0);
    ShowTeams();
    RegisterGuidePlace(*this, "strongest", [this](int64_t) {  // no place once the strongest team is chosen
        const auto strongest = TeamManager::StrongestOf(teams_);
        if (!strongest || strongest->dataId() == selTeamId) return GuidePlace{};
        return FindRowPlace(list_, [&](const script::Value& row) { return row.As<Record>() == strongest; });
    });
    RegisterGuidePlace(*this, "departure", [this](int64_t) {  // only for a rested team with soldiers
        const auto team = GetRecord<record::team>(selTeamId);
        const bool canGo = team && !IsTooTired(*team) && CombatTeams().GetTeamInfoByData(selTeamId);
        return canGo ? GuidePlace{btDispatch->Self()} : GuidePlace{};
    });
}

void TeamPicker::ShowTeams() {
    const KeepCurrent kept(*this, [this] { ShowTeams(); });
    list_->UpdateData(ListRows(teams_.begin(), teams_.end()));
    GrayNode(*btDispatch, selTeamId == 0);
}
