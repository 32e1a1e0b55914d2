#include "app/views/war/uiwaroutwarddefnodelist.h"

#include "app/controls/app.h"
#include "script/bind.h"

void UIWaroutwardDefNodeList::onCreate(CallArgs args) {  // args: page, callback
    m_page = args[0].Int();
    callback = args[1];
}

void UIWaroutwardDefNodeList::updateTimeAry(const std::vector<script::Value>& items, int64_t page,
                                            int64_t hidden) {
    m_page = page;
    timeAry = items;
    posAtkList.clear();
    for (int i = 1; i <= ndPosAtk.Count() && static_cast<size_t>(i) <= items.size(); ++i) {
        const auto node = AppStatic->createViewAs<UIWaroutwardDefNodeIdle>(
            "war.uiwaroutwarddefnodeidle", 1, items[static_cast<size_t>(i) - 1], 0, 0, callback);
        ndPosAtk[i].AddChild(node);
        posAtkList.push_back(node.get());
        if (hidden > 0 && node->dataId == hidden) node->IsVisibleView(false);
    }
    SetVisible(true);
}

void UIWaroutwardDefNodeList::cleanUpTimeAry() {
    for (engine::Node& place : ndPosAtk) place.RemoveAllChildren();
    m_page = -1;
    timeAry.clear();
    posAtkList.clear();
    SetVisible(false);
}

const script::Methods* UIWaroutwardDefNodeList::ScriptMethods() const {
    static const script::Methods methods{
        {{"updateTimeAry", script::Method<&UIWaroutwardDefNodeList::updateTimeAry, 0>},
         {"cleanUpTimeAry", script::Method<&UIWaroutwardDefNodeList::cleanUpTimeAry>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass waroutwardDefNodeListView{"war.uiwaroutwarddefnodelist",
                                          {.layout = "ui/campaign_battle/campaign_main_node_list_w.csb"},
                                          Make<UIWaroutwardDefNodeList>};
}
