// Fights for a fief and shows how it went: "campaignmap.uiwarcitybepowerwait" (parent, city, the first
// defender's TeamInfo).
#include "app/controls/app.h"
#include "app/controls/common/viewstack.h"
#include "app/controls/component/askserver.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/popup.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/hero/uiherohead.h"
#include "rules/social/mailexparam.h"

namespace {

class UIWarCityBePowerWait final : public ViewBase {
    Member<Node> heroHead{*this, "heroHead"};

    void onCreate(CallArgs args) override {
        const script::Table hero = args[1].AsTable() ? args[1].AsTable().Sub("heroInfo") : script::Table();
        if (hero)
            AddHeroHead(*heroHead)->Update(script::Table::New({{"tmplId", hero.Sub("template")["tmplid"]},
                                                               {"star", hero["star"]},
                                                               {"level", hero["level"]}}));
        AskServer(
            *this, MSG_TAG::War_BeCityPower, {PlayerId(), args[0].Int()},
            [this](const TqrNetMsg& reply) { Answered(reply); }, [this] { CloseSecondaryView(*this); });
    }

    void Answered(const TqrNetMsg& reply) {
        script::Table battle;
        for (int pieces = reply.ReadCount(); pieces > 0; --pieces)
            battle = ReadMailExParam(reply.ReadString(), battle);
        CloseSecondaryView(*this);
        if (!battle) return;
        Combats().PlayCombatCamera(battle);
        if (Combats().field) Combats().callback = [](const FieldPtr&) { ViewStack.openBottom(); };
    }
};

const ViewClass view{"campaignmap.uiwarcitybepowerwait",
                     {.layout = "ui/city/city_bepower_wait.csb", .popup = true, .modal = true},
                     Make<UIWarCityBePowerWait>};

}  // namespace
