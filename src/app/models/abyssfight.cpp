#include "app/models/abyssfight.h"

#include "app/controls/recordwait.h"
#include "app/models/screens.h"
#include "config/arena.h"
#include "message/modes.h"
#include "rules/records/perplayer.h"

namespace {
using script::Method;
const ManagerPart<AbyssMgr> abyssMgrPart{
    nullptr,
    {{"setCurrentAbyss", Method<&AbyssBattle::setCurrentAbyss>},
     {"getCurrentAbyss", script::OrNil<Method<&AbyssBattle::getCurrentAbyss>>},
     {"getCurrentLayer", Method<&AbyssBattle::getCurrentLayer>},
     {"setAlreadyAnime", Method<&AbyssBattle::setAlreadyAnime>},
     {"getAlreadyAnime", Method<&AbyssBattle::getAlreadyAnime>},
     {"battlePrepare", Method<&AbyssBattle::battlePrepare>},
     {"PumpCombatListener", Method<&AbyssBattle::PumpCombatListener>},
     {"CombatSetAtkArmy", script::Calling<Method<&AbyssBattle::CombatSetAtkArmy>, 1>},
     {"battleEnd", Method<&AbyssBattle::battleEnd>}}};
}  // namespace

AbyssBattle& AbyssBattle::Instance() {
    static auto* fight = new PerPlayer<AbyssBattle>;
    return **fight;
}

void AbyssBattle::battlePrepare(TeamInfoList guards, const config::abysslayer& layer, int64_t tier) {
    battle_.Prepare({.rules = battle::RULES::ALLWIN,
                     .source = "CombatSource_Abyss",
                     .map = static_cast<int>(layer.fieldId()),
                     .seconds = layer.maxTime()},
                    std::move(guards));
    battleTier_ = tier;
    PumpCombatListener();
}

void AbyssBattle::PumpCombatListener() {
    battle_.OpenTeamChoice(script::Function::Native([this](script::Args args) {
        CombatSetAtkArmy(ReadTeams(args[0].AsTable()), [answer = args[2].AsFunction()](bool ok) {
            if (answer) answer(ok);
            if (!ok) return;
            // Shows the layers only when the records of this fight have arrived. Until then, the screen would
            // offer the layer that the player has just beaten, but the server would start a fight in the next
            // one.
            const auto showLayers = [beaten = AbyssFight().getCurrentLayer()](const FieldPtr& field) {
                const bool won = field->m_tReward.Sub("drops").Length() > 0;  // only a victory has drops
                AwaitRecords([=] { return !won || AbyssFight().getCurrentLayer() != beaten; },
                             [] { EnterScene("abyss.uiabysslayer"); }, WaitMode::PlayerWaits);
            };
            Combats().ShowFight(Combats().field, showLayers);
        });
        return script::Value();
    }));
}

void AbyssBattle::CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool)> answer) {
    battle_.RequestStart(request::Abyss_Fight{.tier = battleTier_, .teamIds = TeamIds(teams)}, teams,
                         std::move(answer));
}
