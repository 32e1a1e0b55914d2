#include "app/models/editor/simulator/autotest.h"

#include <cmath>

#include "app/models/editor/simulator/kepttables.h"
#include "app/models/editor/simulator/testteams.h"
#include "base/clock.h"
#include "base/log.h"

namespace {

uint32_t ChooseSeed() {
    double wanted = Simulator().settings.Number("m_sAutoTestSeed");
    return wanted != 0 ? static_cast<uint32_t>(static_cast<int64_t>(wanted)) : CombatSimulator::RandomSeed();
}

void PrintSoldiers(const char* side, const battle::CombatTeam* team) {
    if (!team) return;
    for (const battle::SoldierPtr& soldier : team->m_tSoldiers)
        printInfo("%s soldier %d tmpl %d initpos %d count %s", side, soldier->id, soldier->info.tmplid,
                  soldier->initPos, base::NumberText(soldier->count));
}

bool HasEndedInTime(const battle::CombatField& field) {
    if (!field.m_bAllTimeOut) return true;
    printInfo("combat time out");
    PrintSoldiers("atkteam", field.m_tAtkTeam);
    PrintSoldiers("defteam", field.m_tDefTeam);
    return false;
}

// Shows the progress of the run at most once a second.
class Progress {
  public:
    Progress(int total, std::function<void(const std::string&)> show)
        : total_(total), show_(std::move(show)) {}

    double Seconds() const { return std::floor(base::TheClock().DeviceTime()) - start_; }
    void Show(int done) {
        const double seconds = Seconds();
        if (seconds == shown_ || done == 0) return;
        shown_ = seconds;
        show_(base::Format("process %d/%d use time %f left %f", done, total_, seconds,
                           seconds / done * total_ - seconds));
    }

  private:
    int total_;
    std::function<void(const std::string&)> show_;
    double start_ = std::floor(base::TheClock().DeviceTime());
    double shown_ = 0;
};

}  // namespace

LongTask TestAllPairs(std::function<void(const std::string&)> show) {
    CombatSimulator& simulator = Simulator();
    TestTeams teams;
    KeptTables tables;
    std::vector<battle::TeamInfoPtr> built(static_cast<size_t>(teams.Count()) + 1);
    auto team = [&](int number) {
        battle::TeamInfoPtr& info = built[static_cast<size_t>(number)];
        if (info) return info;
        script::Table table = teams.buildCombatTeam(number);
        if (!table) throw script::Error("the work folder has no soldier templates");
        return info = simulator.Read({table}).front();
    };

    int pairs = teams.Count() * (teams.Count() - 1) / 2, done = 0;
    Progress progress(pairs, show);
    for (int attacker = 1; attacker < teams.Count(); ++attacker)
        for (int defender = attacker + 1; defender <= teams.Count(); ++defender, ++done) {
            progress.Show(done);
            if (done < simulator.settings.Number("m_sAutoTestSkip")) continue;
            uint32_t seed = ChooseSeed();
            double start = base::TheClock().ProcessorTime();
            bool isPrepared = false;
            bool isGood = CombatSimulator::RunAndReport([&] {
                simulator.Prepare({team(attacker)}, {team(defender)});
                isPrepared = true;
                simulator.Fight(seed);
            });
            if (!isGood || !HasEndedInTime(*simulator.m_tField)) {
                printInfo("find combat error seed %d", seed);
                if (isPrepared) CombatSimulator::RunAndReport([&] { simulator.Replay(); });
                show(base::Format("combat index %d find error seed %d", done, seed));
                co_return;
            }
            printInfo("combat field total use %f", base::TheClock().ProcessorTime() - start);
            co_await Pause();
        }
    std::string result = base::Format("all combat %d complete totle use time %f", pairs, progress.Seconds());
    printInfo("%s", result);
    show(result);
}
