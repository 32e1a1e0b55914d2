#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/models/steplists.h"
#include "config/fights.h"
#include "engine/button.h"
#include "engine/scrollview.h"
#include "packages/mvc/viewbase.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Lists ways to improve soldiers or heroes, starting with those in which the enemy is ahead.
class UICombatStrong final : public ViewBase {
    struct Tab : Scope {
        Member<Node> tuijian{*this, "tuijian"};
    };
    Members<Tab> btTab{*this, "btTab"};
    Member<ScrollView> scroll{*this, "ScrollView"};

    struct Improvement {
        int number;  // number of its table row and of its button
        config::strongeradvice row;
        bool recommended;  // the enemy is ahead in this value
    };

    void onCreate(CallArgs args) override {  // 1 for soldiers or 2 for heroes, own and enemy values
        std::vector<Improvement> improvements = FindImprovements(args[0].Int() == 1 ? "isSoldier" : "isHero",
                                                                 args[1].AsTable(), args[2].AsTable());
        std::erase_if(improvements, [this](const Improvement& improvement) {
            return improvement.number < 1 || improvement.number > btTab.Count();
        });
        std::vector<Vec2> places;
        for (Tab& tab : btTab) {
            places.push_back(tab.Root().Position());
            tab.Root().SetVisible(false);
        }
        for (size_t i = 0; i < improvements.size(); ++i) {
            Tab& tab = btTab[improvements[i].number];
            tab.Root().SetVisible(true);
            if (i < places.size()) tab.Root().SetPosition(places[i]);
            tab.tuijian->SetVisible(improvements[i].recommended);
            Bind(tab.RootAs<Button>(), improvements[i].row);
        }
        if (improvements.size() < places.size())
            scroll->SetInnerSize(
                {places[improvements.size()].x - places[0].x - 10, scroll->GetSize().height});
    }

    static std::vector<Improvement> FindImprovements(const char* kind, const script::Table& own,
                                                     const script::Table& enemy) {
        const auto player = OneRecord<record::player>();
        const int64_t level = player ? player->level() : 0;
        std::vector<Improvement> improvements;
        for (const script::Entry& entry : Config<config::strongeradvice>().Entries()) {
            const config::strongeradvice row = entry.value.AsTable();
            const int number = static_cast<int>(entry.key.Int());
            const script::Function isHidden = row.notVisible();
            if (row.Int(kind) != 1 || level < row.level() || (isHidden && isHidden.TryCall().IsTrue()))
                continue;
            const int value = static_cast<int>(row.valueType());
            improvements.push_back(
                {number, row, !own[value].IsNil() && own.Number(value) < enemy.Number(value)});
        }
        std::stable_partition(improvements.begin(), improvements.end(),
                              [](const Improvement& improvement) { return improvement.recommended; });
        return improvements;
    }

    static void Bind(Button& button, const config::strongeradvice& row) {
        const script::Function notOpen = row.notOpen();
        if (const script::Value refusal = notOpen ? notOpen.TryCall() : script::Value(); !refusal.IsNil()) {
            GrayNode(button, true);
            const script::Table filled = refusal.AsTable();
            const std::string text =
                filled ? GetDesc(filled.Text(1), GetDesc(filled.Text(2))) : GetDesc(refusal.Text());
            button.OnClick([text] { FloatMsg(text, false); });
        } else {
            button.OnClick([row] { Steps().DoTaskTmplGoTo(row); });
        }
    }
};

const ViewClass combatStrongView{
    "combat.uicombatstrong", {.layout = "ui/combat/single_strong.csb", .popup = true}, Make<UICombatStrong>};

}  // namespace
