#include "app/views/worldmap/ui/simplehint.h"

namespace {

// A building that only shows a text.
class HintSimple final : public SimpleHint {
    void onCreate(CallArgs args) override { Show(args, nullptr); }
};

const ViewClass hintSimpleView{
    "worldmap.ui.hintsimple", {.layout = "ui/worldmap/hint_simple_building.csb"}, Make<HintSimple>};

}  // namespace
