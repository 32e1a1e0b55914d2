// Fights for a fief and shows how it went: "campaignmap.uiwarcitybepowerwait" (parent, city, the first
// defender's TeamInfo).
#include "app/controls/app.h"
#include "app/controls/common/viewstack.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/hero/uiherohead.h"
#include "rules/social/mailexparam.h"

namespace {

class UIWarCityBePowerWait final : public ViewBase {
    Member<Node> heroHead{*this, "heroHead"};

    void onCreate(CallArgs args) override {
        const script::Table hero = args[2].AsTable() ? args[2].AsTable().Sub("heroInfo") : script::Table();
        if (hero)
            AddHeroHead(*heroHead)->Update(script::Table::New({{"tmplId", hero.Sub("template")["tmplid"]},
                                                               {"star", hero["star"]},
                                                               {"level", hero["level"]}}));
        OpenSecondaryView(args[0].Need<Node>(), *this);
        const auto close = SafeAckFunc(*this, [this](NoReply) { CloseSecondaryView(*this); });
        MsgDelegate.SendSimpleWaitingMsg(
            MSG_TAG::War_BeCityPower, {PlayerId(), args[1].Int()}, true,
            SafeAckFunc(*this, [this](const TqrNetMsg& reply) { Answered(reply); }), close);
    }

    void Answered(const TqrNetMsg& reply) {
        const std::string refusal = reply.ReadString();
        if (!refusal.empty()) FloatMsg(refusal, false);
        script::Table battle;
        for (int pieces = refusal.empty() ? reply.ReadCount() : 0; pieces > 0; --pieces)
            battle = ReadMailExParam(reply.ReadString(), battle);
        CloseSecondaryView(*this);
        if (!battle) return;
        Combats().PlayCombatCamera(battle);
        if (Combats().field) Combats().callback = [](const FieldPtr&) { ViewStack.openBottom(); };
    }
};

const ViewClass view{"campaignmap.uiwarcitybepowerwait",
                     {.layout = "ui/city/city_bepower_wait.csb"},
                     Make<UIWarCityBePowerWait>};

}  // namespace
