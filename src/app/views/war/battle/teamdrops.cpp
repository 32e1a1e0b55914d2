#include "app/views/war/battle/teamdrops.h"

#include "app/controls/app.h"
#include "app/controls/floatview.h"
#include "app/controls/measuredbox.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/dropwidgets.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

void FloatTeamDrops(Node& layer, Vec2 team, const DropList& drops) {
    constexpr float above = 76;
    std::vector<ViewPtr> rows;
    float widest = 0;
    for (const Drop& drop : drops) {
        const ViewPtr row = AppStatic->createView("base.view.uiemptyview", "ui/base/drop_node.csb");
        auto* value = &row->Part<Text>("lbValue");
        auto* name = &row->Part<Text>("lbName");
        SetDrop(drop, {.icon = &row->Part("ndIcon"), .amount = value, .name = name, .keepsAmount = true});
        CenterWithParent({&row->Part("ndIcon"), name, &row->Part("lbOpt"), value});
        const Rect box = BoxWithDescendants(*row->getResourceNode());
        row->SetSize({box.width, box.height});
        widest = std::max(widest, row->GetSize().width);
        rows.push_back(row);
    }
    for (const ViewPtr& row : rows) {
        auto holder = New<Node>();
        holder->SetPosition(team + Vec2{0, above});
        row->SetPosition((row->GetSize().width - widest) / 2, 0);
        holder->AddChild(row);
        FloatView(layer, holder, row->GetSize().height);
    }
}
