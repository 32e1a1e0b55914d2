#include "battle/fight.h"

namespace battle {
namespace {

constexpr int mostRounds = 100;  // ends battles between teams that can't hurt each other

// Returns the buff templates. All fights share them, because reading them takes most of a short fight's time.
std::shared_ptr<BuffGetter> SharedBuffTemplates() {
    static const auto tables = std::make_shared<BuffTables>();
    return tables;
}

}  // namespace

uint64_t HashLines(const std::vector<std::string>& lines, uint64_t hash) {
    auto add = [&hash](char byte) { hash = (hash ^ static_cast<unsigned char>(byte)) * 1099511628211u; };
    for (const std::string& line : lines) {
        for (char byte : line) add(byte);
        add('\n');
    }
    return hash;
}

FightResult RunFight(FightSetup setup, CombatTables& tables, bool log, const RoundDone& done) {
    setup.gathersLog = log;
    setup.buffs = SharedBuffTemplates();
    setup.tables = std::shared_ptr<CombatTables>(&tables, [](CombatTables*) {});  // not owned
    const auto field = std::make_unique<CombatField>(setup);
    FightResult result;
    result.hash = HashLines({});
    while (!field->m_bBattleEnd && result.rounds < mostRounds) {
        field->ResetLog(log);
        field->PrepareCombat();
        const CombatTeam &attack = *field->m_tAtkTeam, &defence = *field->m_tDefTeam;
        std::vector<std::string> prepared = std::exchange(field->GetLog()->m_gatherInfo, {});
        field->StartCombat(false);
        result.hash = HashLines(field->GetLog()->m_gatherInfo, HashLines(prepared, result.hash));
        result.lines += prepared.size() + field->GetLog()->m_gatherInfo.size();
        ++result.rounds;
        if (done) done(*field, attack, defence);
    }
    result.result = field->m_nResult;
    result.seconds = field->m_nCombatUseTime / 1000;
    return result;
}

}  // namespace battle
