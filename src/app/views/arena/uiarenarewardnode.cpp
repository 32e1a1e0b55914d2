#include "app/views/arena/uiarenarewardnode.h"

#include "record/modes.h"

using namespace engine;

bool IsOwnScoreGroup(int64_t group) {
    constexpr double firstScore = 1000;
    const auto own = OneRecord<record::lsarenaplayer>();
    return Arena().GetOwnerScoreGroupTmpl(own ? own->score() : firstScore).Int("icon") == group;
}

void UIArenaRewardNode::onUpdate(const script::Table& row) {
    const int64_t group = row.Int("grpId");
    ShowRewards(enterRwd, ReadDrops(row.Sub("endDropList")));
    ShowRewards(winRwd, ReadDrops(row.Sub("enterDropList")));
    const script::Table shown = Arena().GetArenaScoreGroupTmpl().Sub(group);
    ShowScoreGroup(*rankHead, ndMedalName, shown);
    if (group > 0 && shown.Int("icon") <= 0)
        SetIcon(*rankHead, "arena/" + std::to_string(group), {.async = false});
    selRankbg->SetVisible(IsOwnScoreGroup(group));
}

namespace {
const ViewClass arenaRewardNodeView{
    "arena.uiarenarewardnode", {.layout = "ui/arena/arena_ranking_node_w.csb"}, Make<UIArenaRewardNode>};
}
