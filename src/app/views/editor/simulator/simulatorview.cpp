#include "app/controls/app.h"
#include "app/controls/viewstack.h"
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

constexpr Size pageSize{1136, 640 * 8 / 9.f};  // what the editor's tabs leave of the screen
constexpr float rowHeight = 40;
constexpr Vec2 statusPlace{100, 300};

// Fights between the editor's teams: shown, or many of them at once.
class SimulatorView final : public ViewBase {
    CombatSimulator& simulator = Simulator();
    std::shared_ptr<Text> status_;  // of the last long check
    std::weak_ptr<Steps> autoTest_;

    void onCreate(CallArgs) override {
        SetAnchor({0, 0});
        SetSize(pageSize);
        AddGround(*this, {0, 0, pageSize.width, pageSize.height}, "night");
        ViewPtr selector = AppStatic->createView("editor.simulator.selector", pageSize.height);
        selector->SetPosition(pageSize.width - viewconfig::sideWidth, 0);
        AddChild(selector);

        float top = pageSize.height - rowHeight;
        AddButtonRow(*this, {8, top},
                     {{"playcamare", [this] { PlayCamera(); }},
                      {"CombatAutoTest", [this] { AutoTest(); }},
                      {"start", [this] { Start(); }},
                      {"test", [] { TestDeterminism(); }},
                      {"CheckCombatRes", [this] { RunInFrames(*this, CheckCombatResources(Status())); }}});
        AddButtonRow(*this, {8, top - rowHeight},
                     {{"testCbtSoldier", [this] { RunInFrames(*this, TestSoldierSkills()); }},
                      {"testMultCbt", [this] { RunInFrames(*this, TallyFights()); }},
                      {"testCbtHero", [this] { RunInFrames(*this, TestHeroSkills()); }},
                      {"TeamWinAmt", [this] { RunInFrames(*this, CountWinsInARow()); }}});

        AddSkillChecks(*this, {8, top - 2 * rowHeight});

        status_ = New<Text>("", viewconfig::FontSize);
        status_->SetTextColor(PaletteColor("cream"));
        status_->SetArea({pageSize.width - viewconfig::sideWidth - 2 * statusPlace.x, statusPlace.y}, true);
        status_->SetAnchor({0, 1});
        status_->SetPosition(statusPlace);
        status_->SetName("status");
        AddChild(status_);
    }

    // Long checks end with the page, and so does what they would show on it.
    std::function<void(const std::string&)> Status() {
        return [this](const std::string& text) { status_->SetText(text); };
    }

    void AutoTest() {
        if (autoTest_.expired()) autoTest_ = RunInFrames(*this, TestAllPairs(Status()));
    }

    void Start() {
        simulator.SetMap();
        simulator.SetArmy();
        simulator.Show(CombatSimulator::RandomSeed());
    }

    void PlayCamera() {
        script::Table record = simulator.GetCameraInfo();
        for (const char* side : {"atkTeam", "defTeam"})
            if (record.Sub(side).Length() == 0)
                throw script::Error(base::Format("the battle record has no %s", side));
        Combats().PlayCombatCamera(record);
        Combats().field->ResetLog(true);
        Combats().callback = [](const FieldPtr&) { ViewStack.openBottom(); };
    }
};

const ViewClass simulatorView{"editor.simulator.simulatorview", {}, Make<SimulatorView>};

}  // namespace
