#include "app/views/hero/heroparts.h"

#include "app/controls/binding.h"
#include "app/controls/deliveredart.h"
#include "app/controls/fillwords.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/combat/starrow.h"
#include "app/views/hero/uiherohead.h"
#include "engine/image.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

using Names = std::initializer_list<const char*>;

template <class T, class F>
void ForEachPart(const Scope& layout, Names names, F&& fill) {
    for (const char* name : names)
        if constexpr (std::is_same_v<T, Text>) {
            if (Text* text = FindText(layout, name)) fill(*text);
        } else if (auto* part = dynamic_cast<T*>(layout.BoundNode(name).get())) {
            fill(*part);
        }
}

// Shows the frame or background for this quality. `list` has one node per quality, starting with quality 3.
void ShowQualityNode(const Scope& layout, const char* list, int64_t quality) {
    for (const script::Entry& frame : layout.ReadMember(list).AsTable().Entries())
        frame.value.GetOrThrow<Node>().SetVisible(frame.key.Int() + 2 == quality);
}

void ShowTexts(const Scope& layout, const HeroFacts& hero) {
    const std::string name = GetDesc(hero.tmpl.name());
    const Names levels{"heroLevel", "labelLevel", "lbLevel", "lyHheroLevel"};
    ForEachPart<Text>(layout, levels, [&hero](Text& text) { SetLocalString(text, hero.level); });
    ForEachPart<Text>(layout, {"heroName", "labelName"}, [&](Text& heroName) {
        heroName.SetText(name);
        ForEachPart<Text>(layout, levels, [&heroName](Text& level) { AvoidOverlap(level, heroName); });
    });
    ShowHeroStars(layout, hero.star);
}

void ColourFrames(const Scope& layout, Names names, const HeroFacts& hero) {
    ForEachPart<Node>(layout, names, [&hero](Node& frame) { SetQuality(frame, hero.tmpl.quality()); });
}

struct CutPortrait {
    NodePtr clip;
};

}  // namespace

void ShowHeroStars(const Scope& layout, int64_t star) {
    ForEachPart<Text>(layout, {"heroStarNum", "labelStar", "lbStar", "heroStar", "lyHheroStarNum"},
                      [star](Text& text) { text.SetText(std::to_string(star)); });
    ForEachPart<Node>(layout, {"heroStar", "lyHheroStar"}, [star](Node& row) {
        if (!dynamic_cast<Text*>(&row)) row.SetVisible(star > 0);
    });
    for (const auto& [row, list] : {std::pair{"starPanel", "nodeStar"}, {"lyStar", "ndStar"}}) {
        const NodePtr stars = layout.BoundNode(row);
        const script::Table marks = layout.ReadMember(list).AsTable();
        if (stars && !marks) ShowStars(*stars, static_cast<double>(star));
        if (stars && marks) stars->SetVisible(star > 0);
        for (const script::Entry& mark : marks.Entries())
            mark.value.GetOrThrow<Node>().SetVisible(mark.key.Int() <= star);
    }
}

HeroFacts HeroFactsOf(const script::Value& hero) {
    return {Heroes().GetHeroTemplate(hero["tmplId"].Int()), hero["level"].Int(), hero["star"].Int()};
}

void ShowHeroDetails(const Scope& layout, const HeroFacts& hero) {
    ShowTexts(layout, hero);
    ForEachPart<Node>(layout, {"heroType"},
                      [&hero](Node& type) { SetIcon(type, "herotype/" + hero.tmpl.type()); });
    // A layout can have frames for the old look, for the new look (layoutlook.h) or for both. If it has both,
    // the look of "nodeSelHero" decides which are visible.
    const NodePtr chosen = layout.BoundNode("nodeSelHero");
    if (!chosen || !UsesNewDesign(*chosen)) ColourFrames(layout, {"heroQuality"}, hero);
    if (chosen && !UsesNewDesign(*chosen)) return;
    for (const char* list : {"heroQuality", "heroheadbg"}) ShowQualityNode(layout, list, hero.tmpl.quality());
}

void ShowHeroWithIcon(const Scope& layout, const HeroFacts& hero) {
    ShowTexts(layout, hero);
    ForEachPart<Node>(layout, {"nodeIcon", "ndHeroIcon", "lyHndHeroIcon"},
                      [&hero](Node& icon) { SetIcon(icon, HeroHeadIcon(hero.tmpl.icon())); });
    ForEachPart<Image>(layout, {"heroQuality"}, [&hero](Image& ground) {
        SetHeroImageQuality(ground, std::max<int64_t>(1, hero.tmpl.quality()));
    });
    ColourFrames(layout, {"imgHeroQuality", "lyHimgHeroQuality"}, hero);
}

void ShowCutPortrait(Node& holder, const config::hero& tmpl, const std::string& stencil) {
    auto& clip = holder.Attach<CutPortrait>().clip;
    if (auto* made = CreateClipping(holder, stencil, {.async = false})) clip = made->Self();
    if (clip) ShowHeroPortrait(*clip, tmpl, UsesNewDesign(holder) ? "idle01" : "idle");
}

void ShowHeroWithPortrait(const Scope& layout, Node& icon, const HeroFacts& hero) {
    ShowCutPortrait(icon, hero.tmpl, "clipping/herohead");
    ShowHeroDetails(layout, hero);
    ForEachPart<Node>(layout,
                      {"heroGou", "sprAdd", "heroDot", "cha", "sprNew", "inTeam", "nodeBusy", "ndTired"},
                      [](Node& mark) { mark.SetVisible(false); });
}

std::string PortraitStencil(const Node& holder, int64_t quality) {
    constexpr int best = 5;
    return UsesNewDesign(holder) && quality >= best ? "clipping/herohead1" : "clipping/herohead";
}

void ClearCutPortrait(Node& holder) {
    if (const auto* cut = holder.Attached<CutPortrait>(); cut && cut->clip) ClearHeroPortrait(*cut->clip);
}
