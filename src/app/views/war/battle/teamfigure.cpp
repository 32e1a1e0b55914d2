#include "app/views/war/battle/teamfigure.h"

#include <cmath>

#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "config/heroes.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"

using namespace engine;

namespace {
constexpr Color others{255, 255, 255};
}

void Mirror(Node& part, float side) { part.SetScale(std::copysign(part.ScaleX(), side), part.ScaleY()); }

std::string SkeletonOrDefault(const std::string& folder, const std::string& name) {
    const std::string path = folder + name;
    return IsSkeletonExist(path) ? path : folder + "0";
}

void PlayOnce(Node& node, const std::string& skeleton, std::function<void()> ended,
              const std::string& animation) {
    SetSkeletonAnima(node, skeleton, animation, [&node, ended = std::move(ended)] {
        SetSkeletonAnima(node, "");
        if (ended) ended();
    });
}

void TeamFigure::ShowTeam(const WarTeam& shown, bool defends, const char* attackLayout,
                          const char* defenceLayout) {
    team = shown;
    createResourceNode(defends ? defenceLayout : attackLayout);
    BindLayout();
    SetCascadeOpacity(true);
    for (const char* part : {"lyRwd", "ndCar", "carLv", "ndNuCar", "nuCarLv"})  // only some teams have them
        if (const NodePtr node = BoundNode(part)) node->SetVisible(false);
    const config::hero hero = Heroes().GetHeroTemplate(team.heroTmplId);
    heroSkPath = SkeletonOrDefault("skeleton/hero/", hero.resid());
    imgStar->SetVisible(team.star > 0);
    lbStar->SetText(std::to_string(team.star));
    const std::string country = team.countryId ? War().GetHomePlaceName(team.countryId) : GetDesc("黑暗守军");
    lbcityName->SetText(GetDesc("[{1}]", CheckLongString(country, 1, "")));
    lbHeroName->SetText((team.isShadow ? GetDesc("幻影") : "") + team.name);
    AvoidOverlap(*lbHeroName, *lbcityName);
    const bool isFriend = team.IsFriend();
    lbHeroName->SetSignalColor(isFriend ? friendNameColor : others);
    lbcityName->SetSignalColor(isFriend ? friendCountryColor : others);
    for (const WarTeam::Stack& stack : team.soldiers)
        if (stack.pos >= 1 && stack.pos <= ndSoldier.Count())
            AddSoldier(ndSoldier[static_cast<int>(stack.pos)], stack);
    Face(defends ? -1.f : 1.f);
    bgHpBar->SetVisible(false);
    if (debuffBg) debuffBg->SetVisible(false);
    lyBg->SetSwallowTouches(false);
    lyBg->OnClick([this] {
        if (TakesTaps()) team.OpenHint(*lyBg, hintName);
    });
    turnToDefault();
}

void TeamFigure::AddSoldier(Node& slot, const WarTeam::Stack& stack) {
    SetSkeletonAnima(slot, "skeleton/soldier/" + Soldiers().GetSoldierTemplate(stack.tmplId).resid(), "idle");
}

void TeamFigure::Face(float side) {
    soldierScaleX = side;
    Mirror(*ndIcon, side);
    for (Node& slot : ndSoldier) Mirror(slot, side);
}

void TeamFigure::Play(const std::string& animation) {
    SetSkeletonAnima(*ndIcon, heroSkPath, animation);
    for (Node& slot : ndSoldier)
        if (const std::string path = ShownSkeletonPath(slot); !path.empty())
            SetSkeletonAnima(slot, path, animation);
}

const script::Methods* TeamFigure::ScriptMethods() const {
    static const script::Methods methods{{{"setDefaultAnima", script::Method<&TeamFigure::setDefaultAnima>},
                                          {"turnToDefault", script::Method<&TeamFigure::turnToDefault>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}
