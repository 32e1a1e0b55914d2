#include "app/models/editor/mapeditor.h"
#include "app/models/editor/simulator.h"
#include "app/models/editor/teameditor.h"
#include "app/views/editor/propertyrow.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

constexpr int changed = NOTIFY_TAG::EDITOR_SIMULATOR_CONFIG_CHANGE;

const TemplateDefine fields{{.name = "m_nMapID"},
                            {.name = "m_sAtkArmy", .type = "string"},
                            {.name = "m_sDefArmy", .type = "string"},
                            {.name = "m_sAutoTestSkip", .type = "string"},
                            {.name = "m_sAutoTestSeed", .type = "string"},
                            {.name = "m_sMailCamera", .type = "string"},
                            {.name = "m_sAmount", .type = "string"},
                            {.name = "m_sTestParam", .type = "string"}};

// The simulator's settings, one per row.
class SimulatorSelector final : public ViewBase {
    PropertyColumn m_tProps{*this, changed};

    void onCreate(CallArgs args) override {
        Size size{viewconfig::sideWidth, static_cast<float>(args[0].Number())};
        SetAnchor({0, 0});
        SetSize(size);
        AddBackground(*this, {0, 0, size.width, size.height});
        m_tProps.Make(fields, {0, size.height}, size.width);
        ListenEditor(*this, {changed}, [this] { onConfigChange(); });
        onConfigChange();
    }

    void onConfigChange() {
        // Loads the lists that the settings refer to. In a new work folder this creates their files.
        ReadableList<MapEditor>();
        ReadableList<TeamEditor>();
        m_tProps.Show(Simulator().settings);
    }
};

const ViewClass simulatorSelectorView{"editor.simulator.selector", {}, Make<SimulatorSelector>};

}  // namespace
