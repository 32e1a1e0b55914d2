// Fights for a fief and shows the result: "campaignmap.uiwarcitybepowerwait"
// (city, TeamInfo of the first defender).
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/hero/uiherohead.h"
#include "message/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/social/mailexparam.h"

namespace {

class UIWarCityBePowerWait final : public ViewBase {
    Member<Node> heroHead{*this, "heroHead"};

    void onCreate(CallArgs args) override {
        if (const script::Table defender = args[1].AsTable())
            AddHeroHead(*heroHead)->Update(HeroCardOf(defender));
        AskServer(
            *this, request::War_BeCityPower{.playerId = PlayerId(), .cityId = args[0].Int()},
            [this](const reply::War_BeCityPower& fief) { ShowBattleOrResult(ReadPieces(fief.record)); },
            [this] { CloseSecondaryView(*this); });
        OpenSecondaryView(*this);  // stays open until the reply arrives; it has no close button
    }

    // Replaces this scene with the battle. The server sometimes grants the fief without a fight.
    void ShowBattleOrResult(const script::Table& battle) {
        if (battle && Combats().PlayCombatCamera(battle)) return;
        if (!battle) FloatMsg("成功获得该城封地", true);
        CloseSecondaryView(*this);
    }
};

const ViewClass warCityBePowerWaitView{"campaignmap.uiwarcitybepowerwait",
                                       {.layout = "ui/city/city_bepower_wait.csb", .popup = true},
                                       Make<UIWarCityBePowerWait>};

}  // namespace
