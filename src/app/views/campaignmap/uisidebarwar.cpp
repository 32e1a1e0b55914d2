#include "packages/mvc/viewbase.h"

namespace {
class UISideBarWar final : public ViewBase {};  // has no content yet
const ViewClass sideBarWarView{"campaignmap.uisidebarwar", {}, Make<UISideBarWar>};
}  // namespace
