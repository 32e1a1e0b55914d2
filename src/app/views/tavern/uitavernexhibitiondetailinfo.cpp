#include <algorithm>

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/pager.h"
#include "app/controls/usedplaces.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/heroparts.h"
#include "app/views/hero/herotalent.h"
#include "app/views/hero/uiherohead.h"
#include "base/format.h"
#include "config/heroes.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

constexpr const char* titles[] = {"攻击", "防御", "魔法", "带兵"};
constexpr float badgeWidth = 112, badgesWidth = 896, growthGap = 20;  // eight badges fill the row

// A talent badge for a row with any number of badges.
class TalentBadge final : public ViewBase {
    void onCreate(CallArgs) override {
        const NodePtr touched = BoundNode("lyTalent");  // exists if the layout itself is the badge
        if (!touched || talent.Count()) return;
        Scope& badge = BindElement("talent", 1, touched);
        for (const char* part : {"skIcon", "skName", "talentBg", "skLevel"})
            if (const NodePtr node = BoundNode(part)) badge.Bind(part, node);
        badge.AddStandIns();
    }

  public:
    Members<HeroTalent> talent{*this, "talent"};
};

// Shows a hero as it is when it is recruited.
class UITavernExhibitionDetailInfo final : public ViewBase {
    struct AttributeRow : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"}, attrGrow{*this, "attrGrow"};
    };
    Member<Node> ndRandTalent{*this, "ndRandTalent"};
    Maybe<Node> ndFigure{*this, "ndFigure"}, heroIcon{*this, "heroIcon"};  // full figure, or portrait
    Members<AttributeRow> heroAttr{*this, "heroAttr"};
    Members<HeroTalent> talent{*this, "talent"};
    Member<Widget> btSwapLeft{*this, "btSwapLeft"}, btSwapRight{*this, "btSwapRight"};

    int64_t tmplId = 0;
    config::hero hero;
    std::vector<std::shared_ptr<TalentBadge>> badges;

    void onCreate(CallArgs args) override {  // args: entries {tmplId}, number of the first one to show
        script::Table entries = args[0].AsTable();
        for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, std::size(titles)); ++i)
            heroAttr[i].RootAs<Widget>().OnClick([this, i] {
                const Node& row = heroAttr[i].Root();
                AppStatic->createViewAs<HintBase>("hint.hintheroattrdetail", titles[i - 1])
                    ->ShowHint(row.ToWorld({0, row.GetSize().height / 2}), HintSide::Down);
            });
        SetSwapDataAction({.view = *this,
                           .left = *btSwapLeft,
                           .right = *btSwapRight,
                           .count = static_cast<int>(entries.Length()),
                           .show =
                               [this, entries](int index) {
                                   tmplId = entries.Sub(index + 1).Int("tmplId");
                                   hero = Heroes().GetHeroTemplate(tmplId);
                                   Refresh();
                               },
                           .start = static_cast<int>(args[1].Int(1)) - 1});
    }

    void Refresh() {
        const int64_t quality = hero.quality();
        if (ndFigure) ShowHeroFigure(*ndFigure, hero);
        if (heroIcon) ShowCutPortrait(*heroIcon, hero, PortraitStencil(*heroIcon, quality));
        ShowHeroDetails(*this, {.tmpl = hero});
        // Recruited heroes have no stars yet.
        if (const NodePtr stars = BoundNode("heroStar")) stars->SetVisible(false);
        ShowAttributes();
        ShowTalents(Heroes().GetTalentLv(static_cast<int>(quality), 0));
    }

    void ShowAttributes() {
        AttributeMap values = Heroes().GetHeroAttrs(0, tmplId, 0, 1);
        for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, std::size(titles)); ++i) {
            AttributeRow& row = heroAttr[i];
            SetLocalString(*row.attrVal, values[heroGrowth.at(static_cast<size_t>(i - 1)).attribute]);
            SetLocalString(*row.attrGrow, GrowthText(hero, 0, i));
            const float end =
                OffsetBetween(*row.attrGrow, *row.attrVal).x + row.attrVal->Box().width + growthGap;
            row.attrGrow->SetPosition(row.attrGrow->Position() + Vec2{end, 0});
        }
    }

    void ShowTalents(int level) {
        std::vector<int64_t> chances;  // possible results of random talents
        for (int place = 1; place <= talent.Count(); ++place) {
            const config::talentplace given = hero.talent().Sub(place);
            if (given.skill()) {
                talent[place].setTalent(given.skill(), level);
            } else if (given.skillGrp()) {
                talent[place].setTalent(HeroTalent::random, level);
                for (const config::talentdraw& draw : ConfigList<config::talentdraw>(given.skillGrp()).Rows())
                    if (std::find(chances.begin(), chances.end(), draw.skillId()) == chances.end())
                        chances.push_back(draw.skillId());
            } else {
                talent[place].setTalent({}, level);
            }
        }
        ShowChances(chances, level);
    }

    void ShowChances(const std::vector<int64_t>& skills, int level) {
        for (; badges.size() > skills.size(); badges.pop_back()) badges.back()->RemoveFromParent();
        while (badges.size() < skills.size()) {
            badges.push_back(AppStatic->createViewAs<TalentBadge>("tavern.talentbadge"));
            ndRandTalent->AddChild(badges.back());
        }
        const auto count = static_cast<float>(skills.size());
        // In layouts by artists, `ndRandTalent` is a point around which the badges are placed.
        const bool isPoint = ndRandTalent->GetSize().width <= 0;
        const float apart = isPoint ? 90 : badgeWidth, all = std::max(apart * count, badgesWidth);
        Vec2 place{-apart * (count - 1) / 2, 0};
        if (!isPoint) {
            place += Vec2{all / 2, ndRandTalent->GetSize().height - badgeWidth / 2};
            ndRandTalent->SetSize({all, ndRandTalent->GetSize().height});
        }
        for (size_t i = 0; i < skills.size(); ++i, place.x += apart) {
            badges[i]->talent[1].setTalent(skills[i], level);
            badges[i]->SetPosition(place);
        }
    }
};

const ViewClass badge{
    "tavern.talentbadge", {.layout = "ui/tavern/tavern_exhibition_detailinfo_node.csb"}, Make<TalentBadge>};
const ViewClass tavernExhibitionDetailInfoView{"tavern.uitavernexhibitiondetailinfo",
                                               {.layout = "ui/tavern/tavern_exhibition_detailinfo.csb"},
                                               Make<UITavernExhibitionDetailInfo>};

}  // namespace
