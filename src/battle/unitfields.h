// Caches the objects through which formulas read a unit.
#pragma once
#include <string_view>

#include "script/value.h"

namespace battle {

class BuffOwner;

class UnitFields {
  public:
    script::Value Get(BuffOwner& unit, std::string_view name);

  private:
    script::Value attributes_, finalAttributes_, field_;
    script::Table info_;
};

}  // namespace battle
