#include "app/views/team/uiteamcreatenode.h"

void UITeamCreateNode::onCreate(CallArgs) {
    viewHeroHead = AddHeroHead(*this, 0.72f);
    viewHeroHead->SetPosition(59, 68);
}

namespace {
const ViewClass teamCreateNodeView{"team.uiteamcreatenode", {}, Make<UITeamCreateNode>};
}
