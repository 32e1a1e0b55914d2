#include "app/views/worldmap/ui/simplehint.h"

namespace {

// A building that only has something to tell.
class HintSimple final : public SimpleHint {
    void onCreate(CallArgs args) override { Show(args, nullptr); }
};

const ViewClass hintSimpleView{
    "worldmap.ui.hintsimple", {.layout = "ui/worldmap/hint_simple_building.csb"}, Make<HintSimple>};

}  // namespace
