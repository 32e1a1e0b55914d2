#include "app/views/bag/bagpane.h"

#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "message/smithy.h"

void BagPane::MarkSeen(const RecordPtr& entry) {
    if (entry->Int("new") != 1) return;
    TellServer(request::Item_ViewItem{.tag = entry->tag(), .dataId = entry->dataId()});
    entry->Set("new", 0);
}
