#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/fillwords.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/bag/pieceslot.h"
#include "app/views/bag/uibagget.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "message/smithy.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

using Group = ItemManager::ExtavernGroup;

class UITreasureEngravedNode final : public ViewBase {
    struct Stage : Scope {
        Member<Node> ndCost{*this, "ndCost"};
        Member<Button> btEngrave{*this, "btEngrave"};
        Member<Widget> btInfo{*this, "btInfo"};
    };
    Member<Node> ndLocked{*this, "ndLocked"}, ndContent{*this, "ndContent"}, imgGold{*this, "imgGold"};
    Member<engine::Text> lbCondition{*this, "lbCondition"}, lbName{*this, "lbName"},
        lbCount{*this, "lbCount"};
    Member<Widget> btList{*this, "btList"};
    Members<Stage> stage{*this, "stage"};

  public:
    void Update(const Group& group) {
        const bool isOpen = Forge().GetCurSmithLevel() >= group.bkSmithLevel;
        ndLocked->SetVisible(!isOpen);
        ndContent->SetVisible(isOpen);
        SetLocalString(*lbCondition, group.bkSmithLevel);
        if (!isOpen) return;
        SetLocalString(*lbName, group.bkName);
        btList->OnClick([id = group.groupId] { OpenFeature("bag.uitreasurelist", id); });
        lbCount->SetVisible(false);
        ShowInPlaces(stage, group.ary, [this](Stage& place, const auto& row) { Show(place, row); });
    }

  private:
    void Show(Stage& place, const config::engraving& row) {
        const bool isLimited = row.Has("dailyLimit");
        ShowPrices(*place.ndCost, ReadCosts(row.cost()), 20);
        lbCount->SetVisible(isLimited);
        if (isLimited) SetLocalString(*lbCount, EngravingsLeft(row));
        imgGold->SetVisible(!isLimited);
        const int64_t draws = row.dropTimes(1);
        const std::string title =
            GetDesc(isLimited ? "石头镌刻" : "钻石镌刻") + (draws > 1 ? " x" + std::to_string(draws) : "");
        place.btEngrave->SetTitle(FillWords(place.btEngrave->TitleText().Template(), {title}));
        place.btEngrave->OnClick([this, row] { Engrave(row); });
        place.btInfo->OnClick([&place, row] { HintString(row.hintStr(), *place.btInfo); });
    }

    void Engrave(const config::engraving& row) {
        if (!AskForPayment(ReadCosts(row.cost()))) return;
        if (row.Has("dailyLimit") && row.Has("dailyLimitCount") && EngravingsLeft(row) < row.dropTimes())
            return FloatMsg("铭刻次数不足", false);
        AskServer(*this, request::ExTavern_Gamble{.tmplId = row.id()}, [](const reply::ExTavern_Gamble& won) {
            constexpr size_t oneRow = 5;
            OpenFeatureWith("bag.uibagget",
                            Gains{.drops = won.prizes, .largeRows = won.prizes.size() > oneRow});
        });
    }
};

// Paid random draws of drawings and runes, in groups that are unlocked by the smithy's level.
class UITreasureEngraved final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    std::vector<Group> groups = Items().GetExtavernTmpl();
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        std::sort(groups.begin(), groups.end(),
                  [](const Group& a, const Group& b) { return a.groupId < b.groupId; });
        list = AddList(*lyList,
                       {.viewName = "bag.uitreasureengravednode",
                        .cellSize = {571, 260},
                        .update = [this](UITreasureEngravedNode& cell, const script::Value&, int index) {
                            cell.Update(groups.at(static_cast<size_t>(index)));
                        }});
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows rows;
        for (const Group& group : groups) rows.push_back(group.groupId);
        list->UpdateData(rows);
    }
};

// An item in the list of possible prizes.
class UIExchartNode final : public ViewBase {
    Members<PieceSlot> slot{*this, "slot"};
    Member<Node> imgTick{*this, "imgTick"};

  public:
    void Update(int64_t item) {
        imgTick->SetVisible(false);
        slot[1].Show(item);
    }
};

class UITreasureList final : public ViewBase {
    static constexpr Size cell{120, 156};
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // the group's id
        const script::Table prizes = Items().GetexchartequipList().Sub(args[0].Int(1));
        ListRows rows;
        for (int i = 1; prizes && i <= prizes.Length(); ++i) rows.push_back(prizes[i]);
        const Size area = EnsureSize(*lyList);
        const bool isStrip = area.height < 2 * cell.height;  // scrolls horizontally
        ListOptions options{.viewName = "bag.uiexchartnode",
                            .cellSize = isStrip ? Size{90, area.height} : cell,
                            .update = [](UIExchartNode& prize, int64_t item) { prize.Update(item); },
                            .horizontal = isStrip};
        (isStrip ? AddList(*lyList, options) : AddGrid(*lyList, options))->UpdateData(rows);
    }
};

const ViewClass treasureEngravedView{"bag.uitreasureengraved",
                                     {.layout = "ui/treasure/treasure_engraved.csb", .autoLayout = true},
                                     Make<UITreasureEngraved>};
const ViewClass group{"bag.uitreasureengravednode",
                      {.layout = "ui/treasure/treasure_engraved_node.csb"},
                      Make<UITreasureEngravedNode>};
const ViewClass popup{"bag.uitreasurelist",
                      {.layout = "ui/treasure/treasure_results.csb", .popup = true},
                      Make<UITreasureList>};
const ViewClass prize{
    "bag.uiexchartnode", {.layout = "ui/treasure/treasure_resetdrawing_node.csb"}, Make<UIExchartNode>};

}  // namespace
