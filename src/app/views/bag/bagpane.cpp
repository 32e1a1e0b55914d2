#include "app/views/bag/bagpane.h"

#include "app/controls/messagedelegate.h"
#include "native/tags/goods.h"

void BagPane::MarkSeen(const RecordPtr& entry) {
    if (entry->Int("new") != 1) return;
    MsgDelegate.SendSimpleMsg(MSG_TAG::Item_ViewItem, entry->tag(), entry->dataId());
    entry->Set("new", 0);
}
