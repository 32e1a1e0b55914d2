#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/team/uitinyveteransoldier.h"
#include "engine/button.h"
#include "rules/army/teammgr.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Lists the soldiers that are below the current level of their type, which has risen since they were trained.
class UITeamVeteran final : public ViewBase {
    Member<Node> veteranListNode{*this, "veteranListNode"};
    Member<Text> veteranDesc{*this, "veteranDesc"};
    Member<Button> btnClose{*this, "btnClose"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        EnsureSize(*veteranListNode, {906, 331});
        list =
            AddList(*veteranListNode,
                    {.viewName = "team.uitinyveteransoldier",
                     .cellSize = {0, 210},
                     .update = [](UITinyVeteranSoldier& cell, const script::Table& row) { cell.Show(row); }});
        onUpdate();
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        RegisterGuidePlace(*this, "veterans", [this](int64_t) { return PlaceOfDueLevelRaise(); });
        OpenSecondaryView(*this, {.dim = 178});
    }

    GuidePlace PlaceOfDueLevelRaise() {
        const auto groups = Teams().GetAllVeteranSoldiers();  // in the order of the rows
        const auto due =
            std::ranges::find_if(groups, [](const auto& group) { return Teams().ShouldRaiseLevel(group); });
        if (due == groups.end()) return {};
        GuidePlace place = FindRowPlace(list, static_cast<int>(due - groups.begin()));
        if (place.node) place.node = FindVisibleNode(*place.node, "btUpgrade");
        return place;
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        ListRows rows;
        for (const TeamManager::Veteran& group : Teams().GetAllVeteranSoldiers())
            rows.push_back(script::Table::New({{"teamId", group.teamId},
                                               {"tmplId", group.tmplId},
                                               {"level", group.level},
                                               {"soldierLv", group.soldierLv},
                                               {"amount", group.amount}}));
        veteranDesc->SetText(
            GetDesc(rows.empty() ? "当前没有老兵" : "一群老兵由于实力远远低于同类，闷闷不乐聚集于此"));
        list->UpdateData(std::move(rows));
    }
};

const ViewClass teamVeteranView{
    "team.uiteamveteran", {.layout = "ui/troops/troops_veteran.csb", .popup = true}, Make<UITeamVeteran>};

}  // namespace
