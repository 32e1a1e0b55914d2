#include "packages/mvc/viewbase.h"

namespace {
class UISideBarWar final : public ViewBase {};  // nothing yet
const ViewClass sideBarWarView{"campaignmap.uisidebarwar", {}, Make<UISideBarWar>};
}  // namespace
