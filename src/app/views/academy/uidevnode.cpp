#include "app/views/academy/uidevnode.h"

#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/academy/skillentry.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/features.h"
#include "engine/radialprogress.h"

void UIDevNode::onCreate(CallArgs) { progress_ = CreateRadialProgress(*spriteProgress); }

void UIDevNode::Update(const script::Value& research) {
    bool runs = !research.IsNil();
    int64_t percent = runs ? research["exp"].Int() : 0;
    SetQuality(*spriteQuality, runs ? research["quality"].Int() : 0);
    ShowSkillIcons(*nodeIcon, *schoolNode, research);
    progress_->SetPercentage(static_cast<float>(percent));
    labelProgress->SetVisible(runs);
    labelProgress->SetText(std::to_string(percent) + "%");
    button->OnClick([research] {
        if (research.IsNil())
            OpenFeature("academy.uiskillgetnew");
        else
            OpenFeature("academy.uiskilldev", research);
    });
}

void UIDevNode::SetBlinking(bool on) {
    if (on == imgAdd->IsRunningAction()) return;
    imgAdd->StopActions();
    imgAdd->SetOpacity(150);
    if (on) blinkFade(*imgAdd, 0.8, 70);
}

std::shared_ptr<UIDevNode> AddResearchNode(engine::Node& parent) {
    auto node = AppStatic->createViewAs<UIDevNode>("academy.uidevnode");
    PutInto(parent, node);
    return node;
}

namespace {
const ViewClass devNodeView{
    "academy.uidevnode", {.layout = "ui/skill/skill_list_childdev.csb"}, Make<UIDevNode>};
}
