#include "app/views/war/warrank/uiwarcityrank.h"

#include "app/controls/timelineutil.h"
#include "app/views/war/warrank/uiwarcityranknode.h"
#include "script/bind.h"

void UIWarCityRank::onCreate(CallArgs args) {  // args: 1 for the right edge of the screen
    createResourceNode(args[0].Int() == 1 ? "ui/campaign_battle/campaign_main_rankright.csb"
                                          : "ui/campaign_battle/campaign_main_rankleft.csb");
    BindLayout();
    list =
        AddGrid(*tableView,
                {.viewName = "war.warrank.uiwarcityranknode",
                 .cellSize = {156, 56},
                 .update = [](UIWarCityRankNode& row, const script::Value& entry) { row.onUpdate(entry); }});
    const auto play = [this](const char* animation) { PlayTimeline(*this, animation, [] {}); };
    btShow->OnClick([play] { play("show"); });
    btHide->OnClick([play] { play("hide"); });
    play("show");
}

void UIWarCityRank::update(ListRows teams, int64_t count) {
    list->UpdateData(std::move(teams));
    list->ScrollToStart();
    leftamt->SetText(std::to_string(count));
}

const script::Methods* UIWarCityRank::ScriptMethods() const {
    static const script::Methods methods{{{"update", script::Method<&UIWarCityRank::update>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass warCityRankView{"war.warrank.uiwarcityrank", {}, Make<UIWarCityRank>};
}
