#include "app/views/alliance/communicate/uibasenode.h"

#include <map>

#include "app/controls/app.h"
#include "app/views/alliance/communicate/uinodetalk.h"

namespace {

struct Kind {
    const char* view;
    float height;
};
const std::map<int, Kind> kinds{{CELL_TYPE::TALK, {"alliance.communicate.uinodetalk", 0}},
                                {CELL_TYPE::RED, {"alliance.communicate.uinodered", 100}},
                                {CELL_TYPE::INVEST, {"alliance.communicate.uinodeinvest", 100}},
                                {CELL_TYPE::HELP, {"alliance.communicate.uinodehelp", 100}},
                                {CELL_TYPE::TIME, {"alliance.communicate.uinodetime", 34}},
                                {CELL_TYPE::ASSIST_DEF, {"alliance.communicate.uinodeassistdef", 100}},
                                {CELL_TYPE::ASSIST_RAID, {"alliance.communicate.uinodeassistraid", 100}}};

const ViewClass baseNodeView{"alliance.communicate.uibasenode", {}, Make<UIBaseNode>};

}  // namespace

float UIBaseNode::CalculateCellH(const FeedItem& item) {
    auto kind = kinds.find(item.type);
    if (kind == kinds.end()) return 0;
    return item.type == CELL_TYPE::TALK ? UINodeTalk::CalculateCellH(item) : kind->second.height;
}

void UIBaseNode::onUpdate(const FeedItem& item) {
    if (std::exchange(type_, item.type) != item.type) {
        RemoveAllChildren();
        cell_ = AppStatic->createView(kinds.at(item.type).view);
        AddChild(cell_);
    }
    dynamic_cast<FeedCell&>(*cell_).onUpdate(item);
}
