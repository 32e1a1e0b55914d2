// Details pane for the selected entry of the bag.
#pragma once
#include "rules/records/records.h"

class BagPane {
  public:
    virtual ~BagPane() = default;
    virtual void Update(const RecordPtr& entry) = 0;

  protected:
    static void MarkSeen(const RecordPtr& entry);  // locally at once, and on the server
};
