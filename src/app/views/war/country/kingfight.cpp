#include "app/views/war/country/kingfight.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/viewstack.h"
#include "app/models/combat/modebattle.h"
#include "app/views/base/features.h"
#include "app/views/war/country/officedots.h"
#include "message/country.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/records/perplayer.h"
#include "rules/social/mailexparam.h"
#include "rules/war/officemgr.h"

using script::Table;

namespace {

PerPlayer<std::string> message;
constexpr const char* becameKing = "恭喜你成为国王";

Table FightingTeamInfo(const record::team& team) {
    Table info = CombatTeams().GetTeamInfoByData(team.dataId());
    return info && Soldiers().GetTeamInfoFightPower(info) > 0 ? info : nullptr;
}

void PlayFight(const reply::War_ServantFight& fight) {
    Table camera;
    for (const std::string& piece : fight.replay.value()) camera = ReadMailExParam(piece, camera);
    const auto goOn = [result = fight.result](const FieldPtr&) {
        constexpr int officesPage = 7, won = 1;
        if (result == won) *message = becameKing;
        ViewStack.openBottom();
        AppStatic->enterScene("war.country.uicountry", officesPage);
    };
    if (!Combats().PlayCombatCamera(camera, goOn)) goOn(nullptr);
}

// Sends the challenge for the king's post. `answer` gets whether a battle follows.
void SendKingChallenge(ViewBase& page, const std::vector<int64_t>& teams,
                       const script::Function& answer = {}) {
    const auto answered = [answer](const reply::War_ServantFight& fight) {
        const bool hasFought = fight.result > 0;
        if (answer) answer(hasFought);
        if (hasFought) return PlayFight(fight);
        FloatMsg(becameKing, false);
    };
    AskServer(page, request::War_ServantFight{.teamIds = teams}, answered, [answer] {
        if (answer) answer(false);
    });
}

}  // namespace

std::vector<int64_t> FightingTeams() {
    std::vector<int64_t> ids;
    for (const auto& team : AllRecords<record::team>())
        if (FightingTeamInfo(*team)) ids.push_back(team->dataId());
    return ids;
}

void ContestKing(ViewBase& page) {
    if (!Offices().getOfficerMap().contains(OfficeMgr::King)) return SendKingChallenge(page, FightingTeams());
    const auto start = Callback(page.WeakCallback([&page](CallArgs args) {
        std::vector<int64_t> ids;
        Table chosen = args[0].AsTable();
        for (int i = 1; i <= chosen.Length(); ++i) ids.push_back(chosen.Sub(i).Int("teamId"));
        SendKingChallenge(page, ids, args[2].AsFunction());
    }));
    OpenFeatureWith("combat.uimultiprepare", MultiFight{.own = Teams().GetIdleTeams(),
                                                        .enemies = Offices().getKingArmy(),
                                                        .start = start,
                                                        .allowsBusy = true});
}

std::string TakeContestMessage() { return std::exchange(*message, {}); }

bool IsDotKing() {
    return !Offices().getOfficerMap().contains(OfficeMgr::King) &&
           FightingTeams().size() >= OfficeMgr::leastTeams;
}

bool IsDotServant() {
    if (Offices().getSelfOffice()) return false;
    auto officers = Offices().getOfficerMap();
    for (int64_t post : {2, 3, 4})
        if (!officers.contains(post)) return true;
    return false;
}
