#include "app/views/team/uiteamcreatenode.h"

void UITeamCreateNode::onCreate(CallArgs) { viewHeroHead = AddHeroHead(*this, 0.72f, 0.37f); }

namespace {
const ViewClass teamCreateNodeView{"team.uiteamcreatenode", {}, Make<UITeamCreateNode>};
}
