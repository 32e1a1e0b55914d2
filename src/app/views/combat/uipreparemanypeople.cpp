#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/views/combat/teamorder.h"
#include "app/views/combat/uipreparemanypeoplenode.h"
#include "app/views/war/battle/battleteam.h"
#include "app/views/war/castellan.h"
#include "engine/button.h"
#include "message/teams.h"
#include "record/army.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

constexpr int64_t garrison = 1;  // kind of defenders; other values mean the castellan's teams

// Challenges a castellan with all of the player's teams, in the order of their positions.
class UIPrepareManyPeople final : public ViewBase {
    struct OwnSlot : Scope {
        Maybe<Node> imgSel{*this, "imgSel"};
        std::shared_ptr<UIPrepareManyPeopleNode> team;
    };
    Members<OwnSlot> leftNode{*this, "leftNode"};
    Members<Node> rightNode{*this, "rightNode"};
    Member<Button> btnCombat{*this, "btnCombat"}, btnCancel{*this, "btnCancel"}, btClose{*this, "btClose"};
    TeamOrder order{TeamOrder::Drag::Freely};

    // Arguments: the opponent's {tmplId, level, star}, city, kind of defenders, callback after the challenge.
    void onCreate(CallArgs args) override {
        order.onSwap = [this](int from, int to) {
            AskServerInBackground(request::Team_Swap{.pos = from + 1, .otherPos = to + 1}, nullptr,
                                  WeakCallback([this] { ShowOrder(); }));
        };
        StartOrder();
        ShowOrder();
        ListenPlayerDataChange(*this, {"team"},
                               [this] { ShowOrder(); });  // the server's order can differ from the shown one

        const int64_t city = args[1].Int();
        const bool isGarrison = args[2].Int() == garrison;
        const std::vector<script::Table> defenders =
            isGarrison ? GarrisonOf(city, 3) : CastellanSeat(city).Defenders();
        size_t place = 0;
        for (Node& slot : rightNode)
            AddTeamCard(slot)->ShowTeamInfo(place < defenders.size() ? defenders[place++] : script::Table(),
                                            true, !isGarrison);

        for (Button* button : {&*btnCancel, &*btClose})
            button->OnClick([this] { CloseSecondaryView(*this); });
        btnCombat->OnClick([this, defender = args[0].AsTable(), city, challenged = args[3].AsFunction()] {
            Challenge(city, defender);
            if (challenged) challenged();
            CloseSecondaryView(*this);
        });
    }

    void StartOrder() {
        // Includes teams at positions that are locked now, so that they can be moved back.
        const PtrsTo<record::team> teams = Teams().GetAllTeams();
        const int64_t places = std::max(City().GetMaxTeam(), teams.empty() ? 0 : teams.back()->pos());
        std::vector<TeamOrder::Slot> slots;
        for (int number = 1; number <= leftNode.Count(); ++number) {
            if (!leftNode.Has(number)) continue;
            OwnSlot& slot = leftNode[number];
            slot.Root().SetVisible(number <= places);
            if (number > places) continue;
            slot.team = AddTeamCard(slot.Root());
            slots.push_back({.node = &slot.Root(),
                             .area = &slot.team->GetTouchNode(),
                             .highlight = slot.imgSel ? &*slot.imgSel : nullptr,
                             .soldiers = &slot.team->Soldiers(),
                             .number = number});
        }
        order.Start(std::move(slots));
    }

    void ShowOrder() {
        std::ranges::fill(order.teams, 0);
        for (const auto& team : Teams().GetAllTeams())
            if (const int64_t place = team->pos(); place >= 1 && place <= order.Count())
                order.teams[static_cast<size_t>(place - 1)] = team->dataId();
        for (int place = 0; place < order.Count(); ++place)
            leftNode[order.NumberAt(place)].team->ShowTeam(
                GetRecord<record::team>(order.teams[static_cast<size_t>(place)]));
    }
};

const ViewClass prepareManyPeopleView{"combat.uipreparemanypeople",
                                      {.layout = "ui/combat/prepare_many_people.csb", .popup = true},
                                      Make<UIPrepareManyPeople>};

}  // namespace
