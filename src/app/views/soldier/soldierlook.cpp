#include "app/views/soldier/soldierlook.h"

#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/recordwait.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/timeline.h"
#include "rules/army/soldiermanager.h"

using namespace engine;
using script::Value;

void ShowSoldierStars(const Members<Node>& stars, int64_t count) {
    for (int i = 1; i <= stars.Count(); ++i) stars[i].SetVisible(i <= count && (count <= 5 || i > 5));
}

namespace {
AttributeMap Attributes(const Value& soldier, int levelsAbove) {
    return Soldiers().GetSoldierAttrs(soldier["tmplId"].Int(), static_cast<int>(soldier["star"].Int()),
                                      static_cast<int>(soldier["level"].Int()) + levelsAbove);
}
std::string NumberAsText(double number) { return Value(number).Text(); }
}  // namespace

std::vector<std::string> SoldierAttributeTexts(const Value& soldier, int levelsAbove) {
    AttributeMap values = Attributes(soldier, levelsAbove);
    return {NumberAsText(values["hp"]), NumberAsText(values["attack"]), NumberAsText(values["defence"]),
            NumberAsText(values["dmgMin"]) + "-" + NumberAsText(values["dmgMax"])};
}

std::vector<std::string> SoldierGainTexts(const Value& soldier) {
    AttributeMap now = Attributes(soldier, 0), before = Attributes(soldier, -1);
    auto gain = [&](const char* name) { return NumberAsText(now[name] - before[name]); };
    return {gain("hp"), gain("attack"), gain("defence"), gain("dmgMin") + "-" + gain("dmgMax")};
}

void ExplainSoldierAttribute(Node& row, const std::string& key) {
    auto hint = AppStatic->createViewAs<HintBase>("hint.hintheroattrbrief", key);
    hint->ShowHint(row.ToWorld({20, row.GetSize().height}), HintSide::Up, {0, row.GetSize().height});
}

void CelebrateSoldier(const Value& soldier, RaisedBy how, int64_t former) {
    const char* const field = how == RaisedBy::Star ? "star" : "level";
    AwaitRecords(
        [soldier, field, former] { return soldier[field].Int() > former; },
        [soldier, how] {
            TheEngine().RunningScene()->AddChild(
                AppStatic->createView("soldier.uisoldierupeffect", soldier["dataId"], static_cast<int>(how)),
                100);
        });
}

void PlayCelebration(ViewBase& view, const Members<Particles>& particles, const std::string& animation,
                     std::function<void()> closable) {
    Timeline::Events events;
    for (int i = 1; i <= particles.Count(); ++i) {
        particles[i].Stop();
        events.emplace_back("startParticle" + std::to_string(i), [&particles, i] { particles[i].Start(); });
    }
    if (closable) events.emplace_back("close", std::move(closable));
    Timeline::Of(*view.getResourceNode()).PlayWithEvents(animation, std::move(events));
}
