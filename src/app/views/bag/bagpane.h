// What the bag shows of its chosen entry.
#pragma once
#include "rules/records/records.h"

class BagPane {
  public:
    virtual ~BagPane() = default;
    virtual void Update(const RecordPtr& entry) = 0;

  protected:
    static void MarkSeen(const RecordPtr& entry);  // here at once, and on the server
};
