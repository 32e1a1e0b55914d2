#include "app/views/arena/uiarenarewardnode.h"

#include "config/arena.h"
#include "record/modes.h"

using namespace engine;

bool IsOwnScoreGroup(int64_t group) {
    constexpr double firstScore = 1000;
    const auto own = OneRecord<record::lsarenaplayer>();
    return Arena().GetOwnerScoreGroupTmpl(own ? own->score() : firstScore).icon() == group;
}

void UIArenaRewardNode::onUpdate(const config::medalreward& row) {
    const int64_t group = row.grpId();
    ShowRewards(enterRwd, ReadDrops(row.endDropList()));
    ShowRewards(winRwd, ReadDrops(row.enterDropList()));
    const config::medal shown = Arena().GetArenaScoreGroupTmpl().Sub(group);
    ShowScoreGroup(*rankHead, ndMedalName, shown);
    if (group > 0 && shown.icon() <= 0)
        SetIcon(*rankHead, "arena/" + std::to_string(group), {.async = false});
    selRankbg->SetVisible(IsOwnScoreGroup(group));
}

namespace {
const ViewClass arenaRewardNodeView{
    "arena.uiarenarewardnode", {.layout = "ui/arena/arena_ranking_node_w.csb"}, Make<UIArenaRewardNode>};
}
