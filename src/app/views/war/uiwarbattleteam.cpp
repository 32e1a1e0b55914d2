#include "app/views/war/uiwarbattleteam.h"

#include "app/controls/portraitutil.h"
#include "app/views/war/battle/appear.h"
#include "record/battles.h"

using namespace engine;

void UIWarBattleTeam::onCreate(CallArgs args) {  // args: "warbattleteam" record, whether a wall stands
    const auto record = RecordArgument<record::warbattleteam>(args, 0);
    ShowTeamInLine(record, args[1].IsTrue() && record->warChariot() > 0);
}

void UIWarBattleTeam::doTeamTrans(double seconds, Vec2 place) {
    PlayAppearEffect(AppearEffectNode());
    RunAction({FadeOut(seconds / 2), Call([this, place] {
                   SetPosition(place);
                   PlayAppearEffect(AppearEffectNode());
               }),
               FadeIn(seconds / 2)});
}

void UIWarBattleTeam::doTeamCar() {
    if (!ndCar->IsVisible()) return pushTeamAction();
    busy = true;
    SetSkeletonAnima(*ndCar, "skeleton/war/stonethrow", HasFireShot() ? "attack_fire" : "attack_stone",
                     [this] {
                         ndCar->Run(Sequence({FadeOut(0.3), Hide()}));
                         busy = false;
                         pushTeamAction();
                     });
}

namespace {
const ViewClass warBattleTeamView{"war.uiwarbattleteam", {}, Make<UIWarBattleTeam>};
}
