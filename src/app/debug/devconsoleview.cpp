#include "packages/mvc/viewbase.h"

namespace {
class DevConsoleView final : public ViewBase {};
const ViewClass view{"debug.devconsoleview", {}, Make<DevConsoleView>};
}  // namespace
