// Conditions of triggers. Each kind is a class that is created from a template's parameters.
#pragma once
#include <memory>

#include "battle/buff/timing.h"
#include "script/value.h"

namespace battle {

class BuffOwner;

class TriggerCondition {
  public:
    virtual ~TriggerCondition() = default;
    virtual bool IsMet(BuffOwner& owner) const = 0;
};

// Returns null when there is no condition with that number. Such a trigger never fires.
std::unique_ptr<const TriggerCondition> MakeCondition(TRIG_DEFINES type, const script::Table& params,
                                                      int tmplid);

}  // namespace battle
