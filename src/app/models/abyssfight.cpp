#include "app/models/abyssfight.h"

#include "app/controls/recordwait.h"
#include "app/models/screens.h"
#include "native/tags/war.h"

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
    static auto* fight = new AbyssBattle;
    return *fight;
}

void AbyssBattle::battlePrepare(TeamInfoList guards, const script::Table& layer, int64_t tier) {
    battle_.Prepare({.rules = battle::RULES::ALLWIN,
                     .source = "CombatSource_Abyss",
                     .map = static_cast<int>(layer.Int("fieldId")),
                     .seconds = layer.Number("maxTime")},
                    std::move(guards));
    battleTier_ = tier;
    PumpCombatListener();
}

void AbyssBattle::PumpCombatListener() {
    battle_.Choose(script::Function::Native([this](script::Args args) {
        CombatSetAtkArmy(ReadTeams(args[0].AsTable()), [answer = args[2].AsFunction()](bool ok) {
            if (answer) answer(ok);
            if (!ok) return;
            // Shows the layers only when the records of this fight have arrived. The screen would otherwise
            // offer the beaten layer again, while the server fights the next one.
            Combats().callback = [beaten = AbyssFight().getCurrentLayer()](const FieldPtr& field) {
                const bool won = field->m_tReward.Sub("drops").Length() > 0;  // the server's result
                AwaitRecords([=] { return !won || AbyssFight().getCurrentLayer() != beaten; },
                             [] { EnterScene("abyss.uiabysslayer"); }, Meanwhile::PlayerWaits);
            };
            EnterScene("combat.combatscene");
        });
        return script::Value();
    }));
}

void AbyssBattle::CombatSetAtkArmy(const TeamInfoList& teams, std::function<void(bool)> answer) {
    TqrNetMsg request(MSG_TAG::Abyss_Fight);
    request.Write(battleTier_);
    WriteTeamIds(request, teams);
    battle_.Begin(request, teams, std::move(answer));
}
