#include "app/controls/app.h"
#include "app/controls/common/viewstack.h"
#include "app/models/editor/simulator.h"
#include "app/models/editor/simulator/determinism.h"
#include "app/views/editor/simulator/buttonrow.h"
#include "app/views/editor/viewconfig.h"
#include "base/log.h"

using namespace engine;

namespace {

constexpr Size pageSize{1136, 640 * 8 / 9.f};  // what the editor's tabs leave of the screen
constexpr float rowHeight = 40;

// Fights between the editor's teams: shown, or many of them at once.
class SimulatorView final : public ViewBase {
    CombatSimulator& simulator = Simulator();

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
                      {"start", [this] { Start(); }},
                      {"test", [] { TestDeterminism(); }}});
    }

    void Start() {
        simulator.SetMap();
        simulator.SetArmy();
        simulator.m_tField->SetRandomSeed(CombatSimulator::RandomSeed());
        if (!simulator.IsFieldValid()) return printInfo("combat field not valid!!!!!!!!!");
        simulator.m_tField->m_bAnimate = true;
        simulator.m_tField->ResetLog(true);
        simulator.m_tField->Reset();
        Combats().field = simulator.m_tField;
        AppStatic->enterScene("combat.combatscene");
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

const ViewClass view{"editor.simulator.simulatorview", {}, Make<SimulatorView>};

}  // namespace
