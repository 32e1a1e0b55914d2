#include "app/views/tavern/uitavernresultnode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timelineutil.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "rules/economy/dropmanager.h"
#include "rules/hero/heromanager.h"

using namespace engine;

void UITavernResultNode::Update(const Drop& result, int64_t heroLevel) {
    int64_t kind = GetRootDropType(result.type);
    imageHead->SetVisible(true);
    labelLv->SetVisible(kind == DROP_TYPE::Hero);
    figure = nodeFigure ? Heroes().GetHeroTemplate(result.param) : nullptr;
    SetDrop(result, {.icon = figure ? nullptr : &*nodeIcon, .name = &*labelName, .quality = &*imageHead});
    SetLocalString(*labelLv, heroLevel);
}

void UITavernResultNode::Show(const std::string& effect, const std::string& skeleton,
                              std::function<void()> shown) {
    SetVisible(true);
    std::initializer_list<Node*> parts{&*imageHead, &*labelName, &*nodeIcon, &*labelLv};
    for (Node* part : parts) part->SetOpacity(0);
    auto greet = [this, parts = std::vector(parts)] {
        for (Node* part : parts) part->SetOpacity(255);  // in case the animation "show" doesn't fade them in
        if (figure) ShowHeroFigure(*nodeFigure, figure);
    };
    if (effect.empty()) return greet(), shown();
    SetSkeletonAnima(*nodeskeleton, "");
    SetSkeletonAnima(*nodeskeleton, skeleton, effect, WeakCallback(std::move(shown)),
                     WeakCallback([this, greet] {
                         greet();
                         PlayTimeline(*this, "show", [] {});
                     }));
}

namespace {
const ViewClass tavernResultNodeView{
    "tavern.uitavernresultnode", {.layout = "ui/tavern/tavern_result_node.csb"}, Make<UITavernResultNode>};
const ViewClass alone{
    "tavern.uitavernresultalone", {.layout = "ui/tavern/tavern_result_alone.csb"}, Make<UITavernResultNode>};
}  // namespace
