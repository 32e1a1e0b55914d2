// Battles that are shown again from a record.
#include <algorithm>

#include "app/controls/common/serialize.h"
#include "app/controls/component/listening.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/hero/heromanager.h"
#include "app/models/mail/mailexparam.h"
#include "app/models/skill/skillmanager.h"
#include "app/models/soldier/soldiermanager.h"
#include "app/models/support/screens.h"
#include "base/log.h"
#include "script/deepcopy.h"

namespace {

constexpr int sourceUnit = 256;

// An id becomes its template; what is a table already stays.
template <class Lookup>
void Resolve(script::Table& holder, const Lookup& lookup) {
    const script::Value tmpl = holder["template"];
    if (tmpl.type() == script::Type::Number) holder.Set("template", lookup(tmpl.Int()));
}

void ResolveSkills(script::Table& holder) {
    if (!holder.Sub("skills")) holder.Set("skills", script::Table::New());
    const script::Table skills = holder.Sub("skills");
    for (int i = 1; i <= skills.Length(); ++i) {
        script::Table skill = skills.Sub(i);
        Resolve(skill, [](int64_t id) { return Skills().GetSkillTmpl(id); });
    }
}

}  // namespace

script::Table CombatManager::BuildTeamInfo(const script::Table& stored, bool inPlace) {
    script::Table team = inPlace ? stored : script::DeepCopy(stored).AsTable();
    if (script::Table hero = team.Sub("heroInfo")) {
        Resolve(hero, [](int64_t id) { return Heroes().GetHeroTemplate(id); });
        ResolveSkills(hero);
    }
    const script::Table soldiers = team.Sub("soldiers"), weapons = team.Sub("weapons");
    for (int i = 1; i <= soldiers.Length(); ++i) {
        script::Table info = soldiers.Sub(i).Sub("info");
        if (!info) continue;
        Resolve(info, [](int64_t id) { return Soldiers().GetSoldierTemplate(id); });
        ResolveSkills(info);
    }
    for (int i = 1; i <= weapons.Length(); ++i) {
        script::Table weapon = weapons.Sub(i);
        ResolveSkills(weapon);
    }
    return team;
}

FieldPtr CombatManager::BuildFieldFromCamera(const script::Table& camera) {
    const FieldPtr made = NewField(false);
    const int source = static_cast<int>(camera.Int("source"));
    made->m_rules = static_cast<battle::RULES>(source / sourceUnit);
    made->m_source = source % sourceUnit;
    SetMap(*made, static_cast<int>(camera.Int("fieldId")));
    made->m_fMaxTime = camera.Number("maxTime");
    made->m_protect = static_cast<int>(camera.Int("protect"));
    const script::Table rounds = camera.Sub("roundInitPos");
    for (int i = 1; i <= rounds.Length(); ++i) {
        std::vector<int>& slots = made->m_roundInitPos.emplace_back();
        for (double slot : rounds.Sub(i).Numbers()) slots.push_back(static_cast<int>(slot));
    }
    auto army = [&](const char* key) {
        TeamInfoList teams;
        const script::Table list = camera.Sub(key);
        for (int i = 1; i <= list.Length(); ++i) teams.push_back(BuildTeamInfo(list.Sub(i)));
        return NewArmy(teams, *made);
    };
    made->SetDefArmy(army("defTeam"));
    made->SetAtkArmy(army("atkTeam"));
    made->SetRandomSeed(static_cast<uint32_t>(camera.Int("seed")));
    made->m_bSyncRecord = false;
    made->m_tReward = script::Table::New({{"playerExp", camera["playerExp"]},
                                          {"exp", camera["exp"]},
                                          {"drops", camera["drops"]},
                                          {"isDefence", camera["isDefence"]}});
    return made;
}

void CombatManager::PlayCombatCamera(const script::Table& camera) {
    field = BuildFieldFromCamera(camera);
    field->isCamera = true;
    EnterScene("combat.combatscene");
}

void CombatManager::OnWatchCombat(const TqrNetMsg& message) {
    const int64_t battleId = message.ReadLLong(), city = message.ReadLLong();
    const int64_t atkTeam = message.ReadLLong(), defTeam = message.ReadLLong();
    const double startTime = message.ReadNumber();
    script::Table camera;
    for (int count = message.ReadCount(); count > 0; --count)
        camera = ReadMailExParam(message.ReadString(), camera);
    if (!camera) return;
    camera.Set("startTime", startTime);
    Watched& watched = watchCombatMap_[city];
    if (watched.battleId != battleId) watched = {battleId, {}};
    watched.cameras[{atkTeam, defTeam}] = camera;
    DispatchPlayerDataChange("watchCombat");
}

script::Table CombatManager::PopWatchCombat(int64_t city, int64_t atkTeam, int64_t defTeam) {
    const auto watched = watchCombatMap_.find(city);
    if (watched == watchCombatMap_.end()) return {};
    const auto node = watched->second.cameras.extract({atkTeam, defTeam});
    return node ? node.mapped() : script::Table();
}

script::Table CombatManager::PopWatchCombat(int64_t city) {
    const auto watched = watchCombatMap_.find(city);
    if (watched == watchCombatMap_.end() || watched->second.cameras.empty()) return {};
    auto& cameras = watched->second.cameras;
    const auto first = std::ranges::min_element(
        cameras, {}, [](const auto& fight) { return fight.second.Number("startTime"); });
    return cameras.extract(first).mapped();
}

bool CombatManager::IsWatchCombatExist(int64_t city) const {
    const auto watched = watchCombatMap_.find(city);
    return watched != watchCombatMap_.end() && !watched->second.cameras.empty();
}

void CombatManager::CheckCombatLog(const script::Table& camera) {
    constexpr size_t piece = 2048;
    const std::string text = Serialize.serialize(camera);
    TqrNetMsg message(MSG_TAG::Combat_DebugCheckLog);
    message.Write(static_cast<int64_t>((text.size() + piece - 1) / piece));
    for (size_t at = 0; at < text.size(); at += piece) message.Write(text.substr(at, piece));
    MsgDelegate.SendMsg(message, true, [this, camera](const TqrNetMsg& reply) {
        const LogLines server = ReadLogLines(reply);
        const FieldPtr checked = BuildFieldFromCamera(camera);
        checked->ResetLog(true);
        checked->m_bAnimate = false;
        checked->Reset();
        checked->PrepareCombat();
        checked->StartCombat(false);
        CheckCombatLogs(server, checked->GetLog()->m_gatherInfo,
                        [](const std::string& line) { base::Print(line); });
    });
}
