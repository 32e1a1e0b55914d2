#include "app/views/arena/uiarenarewardnode.h"

using namespace engine;

bool IsOwnGroup(int64_t group) {
    constexpr double firstScore = 1000;
    const RecordPtr own = OneRecord("lsarenaplayer");
    return Arena().GetOwnerScoreGroupTmpl(own ? own->Number("score") : firstScore).Int("icon") == group;
}

void UIArenaRewardNode::onUpdate(const script::Table& row) {
    const int64_t group = row.Int("grpId");
    ShowRewards(enterRwd, ReadDrops(row.Sub("endDropList")));
    ShowRewards(winRwd, ReadDrops(row.Sub("enterDropList")));
    ShowGroup(*rankHead, *ndMedalName, Arena().GetArenaScoreGroupTmpl().Sub(group));
    selRankbg->SetVisible(IsOwnGroup(group));
}

namespace {
const ViewClass arenaRewardNodeView{
    "arena.uiarenarewardnode", {.layout = "ui/arena/arena_ranking_node_w.csb"}, Make<UIArenaRewardNode>};
}
