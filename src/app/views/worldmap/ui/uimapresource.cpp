#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/models/occupying.h"
#include "app/views/worldmap/ui/uimapresourcenode.h"
#include "config/lands.h"
#include "engine/standin.h"
#include "record/player.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/openfuncs.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// The player's resource fields by yield. Fields can be taken and given up here.
class UIMapResource final : public ViewBase {
    Members<Button> btnTab{*this, "btnTab"};  // coin, wood, stone, iron
    Member<Node> scrollViewTab{*this, "scrollViewTab"};
    Maybe<Node> lbEmpty{*this, "lbEmpty"};
    Member<Text> lbcanGet{*this, "lbcanGet"}, lbGiveupTimes{*this, "lbGiveupTimes"};
    Member<Button> btClose{*this, "btClose"}, btnEnterCity{*this, "btnEnterCity"};
    std::shared_ptr<ListView> list;
    Tab tabs;
    int chosen = 1;

    void onCreate(CallArgs) override {
        list = AddList(*scrollViewTab, {.viewName = "worldmap.ui.uimapresourcenode",
                                        .cellSize = {680, 50},
                                        .update = [this](UIMapResourceNode& cell, const script::Table& row) {
                                            cell.onUpdate(row, chosen + 1);
                                        }});
        for (Button& tab : btnTab) tabs.AddTabButton(tab, [this](int number) { Choose(number); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btnEnterCity->OnClick([this] { EnterCity(); });
        tabs.Select(1);
        onUpdate();
    }

    // Lists the fields of one kind. If the player takes a listed field, this isn't announced as news.
    void Choose(int kind) {
        chosen = kind;
        for (int i = 1; i <= btnTab.Count(); ++i)
            if (const auto yield = btnTab[i].Find<Text>("lbYield")) ColorTabName(*yield, i == kind);
        ShowFields();
        list->ScrollToStart();
        for (const Value& row : list->Rows()) shownFields->insert(config::landplace(row.AsTable()).id());
    }

    void ShowFields() {
        std::vector<config::landplace> fields = Buildings().GetResBuildingTmplList(chosen);
        std::erase_if(fields, [](const auto& field) { return !BuildingManager::Find(field.id()); });
        std::ranges::sort(fields, std::greater(), [](const auto& field) {
            return std::pair(Buildings().IsBuildingOccupied(field.id()), field.id());
        });
        list->UpdateData({fields.begin(), fields.end()});
        lbEmpty->SetVisible(fields.empty());
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        for (int kind = 1; kind <= btnTab.Count(); ++kind) {
            double total = 0;
            for (const config::landplace& field : Buildings().GetResBuildingTmplList(kind))
                if (Buildings().IsBuildingOccupied(field.id())) total += HourlyYield(field);
            Node& gate = FindPart(*getResourceNode(), "ndgate_" + std::to_string(kind));
            SetLocalString(FindPart<Text>(gate, "lbYield"), total);
        }
        ShowFields();
        SetLocalString(*lbcanGet, Buildings().GetOccupiedResNum(), Buildings().GetResLvOccypyNum().first);
        SetLocalString(*lbGiveupTimes, LogicGlobalDef.Int("Resource_Get_Times"));
    }

    void EnterCity() {
        if (FindSceneView("city.uicity")) return CloseSecondaryView(*this);
        const auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
        if (!info || info->name().empty() || !IsFuncOpen(FuncDef_City))
            return FloatMsg("需要完成进入城堡任务", false);
        AppStatic->enterScene("city.uicity");
    }
};

const ViewClass mapResourceView{
    "worldmap.ui.uimapresource", {.layout = "ui/worldmap/map_Mine.csb", .popup = true}, Make<UIMapResource>};

}  // namespace
