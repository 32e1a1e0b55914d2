#include "app/views/combat/herowalk.h"

#include "app/controls/portraitutil.h"
#include "engine/action.h"
#include "record/army.h"
#include "rules/army/teammgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

constexpr float height = 30, size = 0.75f, outside = 400;

std::string AnimationForSide(const char* what, WalkSide side) {
    return std::string(what) + (side == WalkSide::Own ? "Right" : "Left");
}

}  // namespace

std::vector<WalkingHero> OwnHeroes() {
    std::vector<WalkingHero> heroes;
    for (const auto& team : Teams().GetAllTeams())
        if (const auto hero = GetRecord<record::hero>(team->heroId()))
            heroes.push_back({Heroes().GetHeroTemplate(hero->tmplId()), hero->star(), hero->level()});
    return heroes;
}

WalkingHero ReadWalkingHero(const script::Table& teamInfo) {
    const script::Table hero = teamInfo.Sub("heroInfo");
    return {hero.Sub("template"), hero.Int("star"), hero.Int("level")};
}

std::string HeroSkeletonFolder(const config::hero& heroTmpl) {
    return "skeleton/war/" + heroTmpl.walkid(heroTmpl.resid());
}

NodePtr AddHeroFigure(Node& strip, const Node& place, const WalkingHero& hero, WalkSide side) {
    auto figure = New<Node>();
    figure->SetPosition(strip.ToLocal(place.ToWorld({place.GetSize().width * place.Anchor().x, 0})).x,
                        height);
    figure->SetScale(size);
    strip.AddChild(figure);
    SetSkeletonAnima(*figure, HeroSkeletonFolder(hero.tmpl), AnimationForSide("Move", side));
    return figure;
}

NodePtr WalkIn(Node& strip, Node& place, const WalkingHero& hero, WalkSide side) {
    const NodePtr figure = AddHeroFigure(strip, place, hero, side);
    const Vec2 there = figure->Position();
    figure->SetPosition(there + Vec2{side == WalkSide::Own ? -outside : outside, 0});
    place.SetVisible(false);
    figure->Run(Sequence(
        {MoveTo(LogicGlobalDef.Number("Arena_UIHeroMoveTime"), there),
         Call([walker = figure.get(), at = place.Self(), folder = HeroSkeletonFolder(hero.tmpl), side] {
             SetSkeletonAnima(*walker, folder, AnimationForSide("Stand", side));
             at->SetVisible(true);
         })}));
    return figure;
}
