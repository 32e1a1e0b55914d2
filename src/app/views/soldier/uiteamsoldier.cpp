#include "app/views/soldier/uiteamsoldier.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "script/bind.h"

using namespace engine;

std::shared_ptr<UITeamSoldier> AddTeamSoldier(Node& parent, float scale) {
    auto card = std::dynamic_pointer_cast<UITeamSoldier>(AppStatic->createView("soldier.uiteamsoldier"));
    card->SetScale(ChooseCardScale(*card->getResourceNode(), scale, 1));
    PutInto(parent, card);
    return card;
}

bool UITeamSoldier::CheckNotFullAnimation() {
    const bool lacks = card_.LacksSoldiers();
    if (lacks)
        PlayAnimation();
    else
        StopAnimation();
    return lacks;
}

void UITeamSoldier::PlayAnimation() { Timeline::Of(*getResourceNode()).PlayFrames(1, 61, true); }

void UITeamSoldier::StopAnimation() { Timeline::Of(*getResourceNode()).GoTo(0); }

const script::Methods* UITeamSoldier::ScriptMethods() const {
    using script::Method;
    constexpr auto update = [](script::Object& self, script::Args args) {
        script::ObjectAs<UITeamSoldier>(self).Update(
            args[0], args[0].IsNil() ? 0 : script::Argument<double>(args, 1),
            {.hidesHints = args[2].IsTrue(),
             .defaultStar = script::Argument<std::optional<int>>(args, 3).value_or(0),
             .hero = args[4],
             .amount = script::Argument<std::optional<double>>(args, 5)});
    };
    static const script::Methods methods{
        {{"Update", update},
         {"CheckNotFullAnimation", Method<&UITeamSoldier::CheckNotFullAnimation>},
         {"PlayAnimation", Method<&UITeamSoldier::PlayAnimation>},
         {"StopAnimation", Method<&UITeamSoldier::StopAnimation>},
         {"GetTouchNode",
          [](script::Object& self, script::Args) -> script::Results {
              return script::Value(script::ObjectAs<UITeamSoldier>(self).GetTouchNode().Self());
          }}},
        ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass teamSoldierView{
    "soldier.uiteamsoldier", {.layout = "ui/troops/troops_list_node.csb"}, Make<UITeamSoldier>};
}
