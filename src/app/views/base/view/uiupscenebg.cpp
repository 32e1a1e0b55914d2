#include "packages/mvc/viewbase.h"

namespace {

// The background of full-screen panels, put into one by the special init "@upscenebg".
class UIUpSceneBg final : public ViewBase {};

const ViewClass upSceneBgView{"base.view.uiupscenebg",
                              {.layout = "ui/base/upscenebg.csb", .autoLayout = true, .pool = 1},
                              Make<UIUpSceneBg>};

}  // namespace
