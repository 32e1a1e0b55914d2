#include <set>

#include "app/controls/app.h"
#include "app/models/editor/simulator.h"
#include "app/models/editor/simulator/autotest.h"
#include "app/models/editor/simulator/determinism.h"
#include "app/models/editor/simulator/manyfights.h"
#include "app/models/editor/simulator/resourcecheck.h"
#include "app/models/editor/simulator/skilltests.h"
#include "app/views/editor/simulator/buttonrow.h"
#include "app/views/editor/simulator/simskillcheck.h"
#include "app/views/editor/viewconfig.h"
#include "base/log.h"
#include "engine/palette.h"

using namespace engine;

namespace {

constexpr Size pageSize{1136, 640 * 8 / 9.f};  // the screen without the editor's tabs
constexpr float rowHeight = 40;
constexpr Vec2 statusPlace{100, 300};

// Long checks continue while another page is open. Their status is kept here for when
// this page is opened again.
std::string status;
std::weak_ptr<Text> statusLabel;
std::weak_ptr<LongTask> autoTest;
void ShowStatus(const std::string& text) {
    status = text;
    if (auto label = statusLabel.lock()) label->SetText(text);
}

// Fights between the editor's teams, either displayed or many at once.
class SimulatorView final : public ViewBase {
    CombatSimulator& simulator = Simulator();

    void onCreate(CallArgs) override {
        SetAnchor({0, 0});
        SetSize(pageSize);
        AddBackground(*this, {0, 0, pageSize.width, pageSize.height}, PaletteColor("night"));
        ViewPtr selector = AppStatic->createView("editor.simulator.selector", pageSize.height);
        selector->SetPosition(pageSize.width - viewconfig::sideWidth, 0);
        AddChild(selector);

        float top = pageSize.height - rowHeight;
        AddButtonRow(*this, {8, top},
                     {{"playcamare", [this] { PlayCamera(); }},
                      {"CombatAutoTest", RunAutoTest},
                      {"start", [this] { Start(); }},
                      {"test", [] { TestDeterminism(); }},
                      {"CheckCombatRes", [] { RunInFrames(CheckCombatResources(ShowStatus)); }}});
        AddButtonRow(*this, {8, top - rowHeight},
                     {{"testCbtSoldier", [] { RunInFrames(TestSoldierSkills()); }},
                      {"testMultCbt", [] { RunInFrames(TallyFights()); }},
                      {"testCbtHero", [] { RunInFrames(TestHeroSkills()); }},
                      {"TeamWinAmt", [] { RunInFrames(CountWinsInARow()); }},
                      {"stop", [] {
                           if (StopRuns()) ShowStatus(status + (status.empty() ? "stopped" : "\nstopped"));
                       }}});

        AddSkillChecks(*this, {8, top - 2 * rowHeight});

        auto label = New<Text>(status, viewconfig::FontSize);
        label->SetTextColor(PaletteColor("cream"));
        label->SetArea({pageSize.width - viewconfig::sideWidth - 2 * statusPlace.x, statusPlace.y - 20},
                       true);
        label->SetAnchor({0, 1});
        label->SetPosition(statusPlace);
        label->SetName("status");
        AddChild(label);
        statusLabel = label;
    }

    static void RunAutoTest() {
        if (!autoTest.expired()) return;
        ShowStatus("");
        autoTest = RunInFrames(TestAllPairs(ShowStatus));
    }

    void Start() {
        simulator.SetMap();
        simulator.SetArmy();
        simulator.Show(CombatSimulator::RandomSeed());
    }

    // Whether two entries of the list have the same `tmplId`.
    static bool CheckRepeat(const script::Table& list) {
        std::set<std::string> ids;
        return std::ranges::any_of(list.Entries(), [&](const script::Entry& entry) {
            return !ids.insert(entry.value["tmplId"].Text()).second;
        });
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"CheckRepeat",
                                               [](script::Object&, script::Args args) {
                                                   return script::Value(CheckRepeat(args[0].AsTable()));
                                               }}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }

    void PlayCamera() {
        script::Table record = simulator.GetCameraInfo();
        for (const char* side : {"atkTeam", "defTeam"})
            if (record.Sub(side).Length() == 0)
                throw script::Error(base::Format("the battle record has no %s", side));
        if (Combats().PlayCombatCamera(record)) Combats().field->ResetLog(true);
    }
};

const ViewClass simulatorView{"editor.simulator.simulatorview", {}, Make<SimulatorView>};

}  // namespace
