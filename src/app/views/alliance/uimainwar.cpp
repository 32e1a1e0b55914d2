// Cities that alliances fight over. Tapping one offers to declare
// war, to reside there, or to open its battle.
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/features.h"
#include "app/views/war/guildcities.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

bool IsDeclared(int64_t city) { return OneRecord<record::wardeclare>({.cityId = city}) != nullptr; }

class UIMainWarNode final : public ViewBase {
    CityPicture city{*this, "ndIcon", "lbCityName"};
    Member<Text> lbGuildName{*this, "lbGuildName"}, lbForce{*this, "lbForce"};
    Member<Node> ndFlag{*this, "ndFlag"}, lbDeclared{*this, "lbDeclared"};

  public:
    void Show(int64_t id) {
        city.Show(id);
        ShowHolder(CityHolder(id).guild, *lbGuildName, *ndFlag);
        SetLocalString(*lbForce, ForceOf(id));
        lbDeclared->SetVisible(IsDeclared(id));
    }
};

class UIMainWar final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "alliance.uimainwarnode",
                                 .cellSize = {354, 120},
                                 .update = [](Node& cell, const script::Value& city,
                                              int) { static_cast<UIMainWarNode&>(cell).Show(city.Int()); },
                                 .touched =
                                     [](const script::Value& city, int, Node& cell) {
                                         OpenHint(cell, HintSide::Auto,
                                                  IsDeclared(city.Int()) ? "war.uihintwarcitybattle"
                                                                         : "war.uihintwarcity",
                                                  city.Int());
                                     }});
        Refresh();
    }

    // Lists the cities of the player's alliance first, then those with a declared war, then the others, each
    // group by ascending level. Other cities of the player's country are left out because they can't be
    // attacked.
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto own = OwnAlliance();
        std::vector<std::tuple<bool, bool, int64_t, int64_t>> cities;
        for (const auto& city : AllRecords<record::warmap>()) {
            const int64_t id = city->cityId();
            const bool isOwn = own && city->guildId() == own->dataId(), isDeclared = IsDeclared(id);
            if (War().GetCityConfig(id) && (isOwn || isDeclared || !IsInOwnCountry(id)))
                cities.emplace_back(!isOwn, !isDeclared, city->level(), id);
        }
        std::ranges::sort(cities);
        ListRows rows;
        for (const auto& city : cities) rows.push_back(std::get<3>(city));
        list->UpdateData(rows);
        lbNone->SetVisible(rows.empty());
    }
};

const ViewClass mainWarNodeView{
    "alliance.uimainwarnode", {.layout = "ui/alliance/war_node.csb"}, Make<UIMainWarNode>};
const ViewClass mainWarView{"alliance.uimainwar", {.layout = "ui/alliance/war.csb"}, Make<UIMainWar>};

}  // namespace
