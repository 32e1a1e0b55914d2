#include "app/models/editor/simulator/determinism.h"

#include <malloc.h>

#include "app/models/combat/combatlogs.h"
#include "app/models/editor/simulator.h"
#include "base/clock.h"
#include "base/log.h"

namespace {

constexpr uint32_t seed = 1000000;

LogLines FirstRound(battle::CombatField& field) {
    field.ResetLog(true);
    field.Reset();
    field.PrepareCombat();
    field.StartCombat(false);
    return field.GetLog()->m_gatherInfo;
}

double KilobytesInUse() {
#ifdef __GLIBC__
    return static_cast<double>(mallinfo2().uordblks) / 1024;
#else
    return 0;
#endif
}

}  // namespace

void TestDeterminism() {
    CombatSimulator& simulator = Simulator();
    simulator.SetMap();
    simulator.SetArmy();
    battle::CombatField& field = *simulator.m_tField;
    field.SetRandomSeed(seed);
    if (!simulator.IsFieldValid()) return printInfo("combat field not valid!!!!!!!!!");
    field.m_bAnimate = false;
    battle::CombatStatus before = field.GetCombatStatus();

    double start = base::TheClock().Processor(), memory = KilobytesInUse();
    LogLines first = FirstRound(field);
    printInfo("combat field total use %f", base::TheClock().Processor() - start);
    printInfo("combat field total useMem %f", KilobytesInUse() - memory);

    field.Reset();
    field.SetCombatStatus(before);
    CheckCombatLogs(FirstRound(field), first, [](const std::string& line) { base::Print(line); });
}
