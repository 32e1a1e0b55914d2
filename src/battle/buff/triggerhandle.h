// Conditions of triggers: one class for each kind, made from the parameters of a template.
#pragma once
#include <memory>

#include "battle/buff/timing.h"
#include "script/value.h"

namespace battle {

class BuffOwner;

class TriggerCondition {
  public:
    virtual ~TriggerCondition() = default;
    virtual bool Holds(BuffOwner& owner) const = 0;
};

// Nothing when no condition has that number: such a trigger never fires.
std::unique_ptr<const TriggerCondition> MakeCondition(TRIG_DEFINES type, const script::Table& params,
                                                      int tmplid);

}  // namespace battle
