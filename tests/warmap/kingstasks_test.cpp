// "Go" of each of the king's tasks leads to where it is done, for a lord who comes back in a later season; while the war rests those
// of the war tell until when.
#include "app/controls/viewstack.h"
#include "app/models/steplists.h"
#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/warpause.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct KingsTasks : WarMap {
    void SetUp() override {
        Game::SetUp();  // his life begins by its clock
        account = "newcomer";
        dev::Lord& lord = server.LordOf(account);
        server.realm.Do(lord, [&] {
            constexpr int64_t level = 8, country = 1;
            dev::GoToWar(lord, level, country);
            dev::Grow(lord, level);
        });
        WarMap::SetUp();
        GoOnAt(TodayAt(12) + 300);
    }
    static std::vector<script::Table> Line() {
        constexpr int64_t first = 10001;
        std::map<int64_t, script::Table> after;
        for (const script::Entry& row : Config("chapterralation/taskchapterrelation").Entries()) {
            const script::Table task = Tasks().GetTaskTmpl(row.value.AsTable().Int("id"));
            if (task.Int("prevId")) after[task.Int("prevId")] = task;
        }
        std::vector<script::Table> line{Tasks().GetTaskTmpl(first)};
        while (const script::Table next = after[line.back().Int("id")]) line.push_back(next);
        return line;
    }
    std::string Top() {
        for (auto child = Scene().Children().rbegin(); child != Scene().Children().rend(); ++child)
            if ((*child)->IsVisible() && !(*child)->Name().empty()) return (*child)->Name();
        return "";
    }
    void Leave() {
        HintBase::CloseHint();
        CloseAllSecondaryViews();
        Step(0.3);
    }
};

}  // namespace

TEST_F(KingsTasks, LeadToTheirPlaces) {
    Enter();
    for (const script::Table& task : Line()) {
        Leave();
        printf("%lld %s", (long long)task.Int("id"), task.Text("name").c_str());
        Steps().GoToTask(task);
        Until([&] { return !scenestack.IsChanging(); });
        Step(2);
        printf(": %s %s; top %s\n", scenestack.rootScene.c_str(), scenestack.upScene.c_str(), Top().c_str());
    }
}
