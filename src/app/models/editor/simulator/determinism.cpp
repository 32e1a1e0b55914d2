#include "app/models/editor/simulator/determinism.h"

#include <cstdlib>
#include <new>

#include "app/models/combat/combatlogs.h"
#include "app/models/editor/simulator.h"
#include "base/clock.h"
#include "base/log.h"

namespace {

constexpr uint32_t seed = 1000000;

LogLines PlayFirstRound(battle::CombatField& field) {
    field.ResetLog(true);
    field.Reset();
    field.PrepareCombat();
    field.StartCombat(false);
    return field.GetLog()->m_gatherInfo;
}

// Bytes allocated since the thread began, including those that were freed. The system
// only reports the memory in use.
thread_local size_t allocated = 0;

}  // namespace

#ifndef __has_feature
#define __has_feature(feature) 0
#endif
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t size) { allocated += size; }
#else
// Weak, since a program that counts allocations itself has its own operator.
[[gnu::weak]] void* operator new(size_t size) {
    allocated += size;
    if (void* block = std::malloc(size ? size : 1)) return block;
    throw std::bad_alloc();
}
[[gnu::weak]] void operator delete(void* block) noexcept { std::free(block); }
[[gnu::weak]] void operator delete(void* block, size_t) noexcept { std::free(block); }
#endif

void TestDeterminism() {
    CombatSimulator& simulator = Simulator();
    simulator.setup.seed = seed;
    simulator.SetMap();
    simulator.SetArmy();
    battle::CombatField& field = *simulator.m_tField;
    if (!simulator.IsFieldValid()) return printInfo("combat field not valid!!!!!!!!!");
    battle::CombatStatus before = field.GetCombatStatus();

    const double start = base::TheClock().ProcessorTime();
    const size_t held = allocated;
    LogLines first = PlayFirstRound(field);
    printInfo("combat field total use %f", base::TheClock().ProcessorTime() - start);
    printInfo("combat field total useMem %f", static_cast<double>(allocated - held) / 1024);

    field.Reset();
    field.SetCombatStatus(before);
    CheckCombatLogs(PlayFirstRound(field), first, [](const std::string& line) { base::Print(line); });
}
