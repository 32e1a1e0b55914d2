#pragma once
#include "packages/mvc/viewbase.h"

// A cell of one of the treasury's lists: a kind of resource, a line of the log, a resource city.
class ExchequerCell : public ViewBase {
  public:
    virtual void onUpdate(const script::Value& row) = 0;
};
