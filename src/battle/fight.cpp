#include "battle/fight.h"

namespace battle {
namespace {

constexpr int mostRounds = 100;  // ends battles between teams that can't hurt each other

ArmyPtr MakeArmy(const std::vector<TeamInfoPtr>& infos, const CombatField& field) {
    std::vector<TeamPtr> teams;
    for (const TeamInfoPtr& info : infos)
        teams.push_back(std::make_shared<CombatTeam>(std::make_shared<TeamInfo>(*info), field.GetLog()));
    return std::make_shared<CombatArmy>(std::move(teams));
}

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

std::unique_ptr<CombatField> MakeField(const FightSetup& setup, CombatTables& tables, bool log) {
    auto field = std::make_unique<CombatField>(log, false);
    field->m_BuffGetter = SharedBuffTemplates();
    field->m_tables = std::shared_ptr<CombatTables>(&tables, [](CombatTables*) {});  // not owned
    field->m_rules = setup.rules;
    field->m_source = setup.source;
    field->m_fMaxTime = setup.maxTime;
    field->SetMap(std::make_shared<CombatMap>(setup.map));
    field->SetAtkArmy(MakeArmy(setup.attack, *field));
    field->SetDefArmy(MakeArmy(setup.defence, *field));
    field->SetRandomSeed(setup.seed);
    return field;
}

FightResult RunFight(const FightSetup& setup, CombatTables& tables, bool log, const RoundDone& done) {
    const std::unique_ptr<CombatField> field = MakeField(setup, tables, log);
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
