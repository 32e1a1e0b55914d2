#include "packages/mvc/viewbase.h"

namespace {

// Background of full-screen panels. The special init "@upscenebg" adds it to a panel.
class UIUpSceneBg final : public ViewBase {};

const ViewClass upSceneBgView{"base.view.uiupscenebg",
                              {.layout = "ui/base/upscenebg.csb", .autoLayout = true, .pool = 1},
                              Make<UIUpSceneBg>};

}  // namespace
