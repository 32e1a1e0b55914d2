#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/views/combat/teamorder.h"
#include "app/views/war/battle/battleteam.h"
#include "app/views/war/castellan.h"
#include "native/tags/army.h"
#include "rules/army/teammgr.h"

using namespace engine;

namespace {

constexpr int64_t garrison = 1;  // any other kind: the castellan's teams

// Challenges a castellan with all teams, in the order of their places.
class UIPrepareManyPeople final : public ViewBase {
    struct EnemySlot : Scope {
        Members<TeamLine> teamNode{*this, "teamNode"};
    };
    Members<OwnSlot> leftNode{*this, "leftNode"};
    Members<EnemySlot> rightNode{*this, "rightNode"};
    Member<Node> ndRootTouch{*this, "ndRootTouch"};
    Member<Button> btnCombat{*this, "btnCombat"}, btnCancel{*this, "btnCancel"}, btClose{*this, "btClose"};
    TeamOrder order{leftNode, TeamOrder::Drag::Freely};

    // {tmplId, level, star} of the opponent, city, kind of defenders, what follows the challenge
    void onCreate(CallArgs args) override {
        order.onSwap = [this](int from, int to) {
            AskQuietly(MSG_TAG::Team_Swap, {from + 1, to + 1}, nullptr, Tied([this] { ShowOrder(); }));
        };
        order.Start(*ndRootTouch);
        ShowOrder();
        ListenPlayerDataChange(*this, {"team"},
                               [this] { ShowOrder(); });  // also when the server keeps another one

        const int64_t city = args[1].Int();
        const std::vector<script::Table> defenders =
            args[2].Int() == garrison ? GarrisonOf(city, 3) : CastellanSeat(city).Defenders();
        for (int i = 1; i <= rightNode.Count(); ++i) {
            const bool exists = static_cast<size_t>(i) <= defenders.size();
            rightNode[i].Root().SetVisible(exists);
            if (!exists) continue;
            rightNode[i].teamNode[1].ShowTeamInfo(defenders[static_cast<size_t>(i - 1)]);
        }

        for (Button* button : {&*btnCancel, &*btClose})
            button->OnClick([this] { CloseSecondaryView(*this); });
        btnCombat->OnClick([this, defender = args[0].AsTable(), city, challenged = args[3].AsFunction()] {
            Challenge(city, defender);
            if (challenged) challenged();
            CloseSecondaryView(*this);
        });
    }

    void ShowOrder() {
        std::ranges::fill(order.teams, 0);
        for (const RecordPtr& team : Teams().GetAllTeams())
            if (team->Int("pos") <= order.Count())
                order.teams[static_cast<size_t>(team->Int("pos") - 1)] = team->dataId();
        for (int place = 0; place < order.Count(); ++place) ShowOwn(place);
    }

    void ShowOwn(int place) {
        const RecordPtr team = GetRecord("team", order.teams[static_cast<size_t>(place)]);
        const RecordPtr hero = team ? GetRecord("hero", team->Int("heroId")) : nullptr;
        TeamLine& line = order.Slot(place).teamNode[1];
        line.Root().SetVisible(hero != nullptr);
        if (!hero) return;
        line.ShowHero(hero);
        line.soldiers.ShowTeam(team, {.fullBars = true});
    }
};

const ViewClass prepareManyPeopleView{"combat.uipreparemanypeople",
                                      {.layout = "ui/combat/prepare_many_people.csb", .popup = true},
                                      Make<UIPrepareManyPeople>};

}  // namespace
