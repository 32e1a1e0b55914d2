#include "packages/mvc/viewbase.h"

namespace {

// The background of full-screen panels.
class UIUpSceneBg final : public ViewBase {};

const ViewClass view{"base.view.uiupscenebg", {.layout = "ui/base/upscenebg.csb", .pool = 1}, Make<UIUpSceneBg>};

}  // namespace
