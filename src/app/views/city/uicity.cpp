#include "packages/mvc/viewbase.h"

namespace {

class UICity final : public ViewBase {};

const ViewClass view{"city.uicity", {}, Make<UICity>};

}  // namespace
