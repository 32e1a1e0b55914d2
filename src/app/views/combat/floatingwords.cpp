// Floating texts above heroes and siege weapons, and the tooltip of a skill.
#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/readable.h"
#include "app/controls/signalcolors.h"
#include "app/views/combat/costsprite.h"
#include "app/views/combat/heropanels.h"
#include "engine/action.h"
#include "engine/palette.h"
#include "rules/tables/localization.h"

using namespace engine;

void HeroPanels::FloatHeroMsg(const std::string& text, bool isDefend) {
    FloatMsg(text, MessageHolder(isDefend), PaletteColor(isDefend ? "rose" : "sky"));
}

void HeroPanels::FloatWeaponMsg(const std::string& text, bool isDefend, int pos) {
    if (pos >= 1 && pos <= WeaponSlots(isDefend).Count())
        FloatMsg(text, *WeaponSlots(isDefend)[pos].ndMsg, {});
}

void HeroPanels::FloatMsg(const std::string& text, Node& anchor, std::optional<Color> plate) {
    constexpr float step = 25, highest = 150;
    for (const NodePtr& earlier : std::vector(anchor.Children())) {
        const Vec2 place = earlier->Position();
        if (place.y + step >= highest)
            earlier->RemoveFromParent();
        else
            earlier->SetPosition(place.x, place.y + step);
    }
    auto holder = New<Node>();
    anchor.AddChild(holder);
    if (plate) {
        const NodePtr name = NewSkillName(text);
        holder->AddChild(name);
        const NodePtr behind = name->Find("plate");
        if (!behind) return;
        auto ground = New<Image>("art/nameplate.png");
        ground->SetSlice(14);
        ground->SetTint(*plate);
        const Size words = FindPart<Text>(*name, "skillName").GetSize();
        ground->SetSize({words.width + 32, words.height + 8});
        behind->AddChild(ground, -1);
        return;
    }
    auto label = New<Text>(GetDesc(text), 20, boldFont);
    label->SetSignalColor(lackingColor);
    label->SetOutline({255, 255, 255}, 2);
    label->SetOpacity(51);
    holder->AddChild(label);
    KeepReadable(*label);
    label->Run(Sequence(
        {MoveTo(0.13, {0, 15}), Wait(0.17), MoveTo(0.67, {0, 30}), Call([weak = std::weak_ptr(holder)] {
             if (const NodePtr done = weak.lock()) done->RemoveFromParent();
         })}));
    label->Run(Sequence({FadeIn(0.13), Wait(0.34), FadeOut(0.5)}));
}

void OpenSkillHint(const script::Table& skill, double level, bool active, Node& below) {
    AppStatic->createViewAs<HintBase>("combat.hintskill", skill, level, active)
        ->ShowBeside(below, HintSide::Down);
}
