#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/recordwait.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/tinycells.h"
#include "app/views/hero/uiherohead.h"
#include "base/format.h"
#include "config/heroes.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr int skillSlots = 4;

int64_t UpgradePoints(const PtrTo<record::hero>& card) {
    const int64_t quality = Heroes().GetHeroTemplate(card->tmplId()).quality();
    return Heroes().GetStarUpgradeTmpl(quality, card->star()).costValue();
}

// From six stars on, only stars of the second kind are visible: one for each star above five.
void ShowStars(const Members<Node>& stars, int count) {
    for (int i = 1; i <= stars.Count(); ++i) stars[i].SetVisible(i <= count && (count <= 5 || i > 5));
}

// Upgrades a hero by one star, which consumes other copies of the hero.
class UIHeroUpgradeStar final : public ViewBase {
    struct AttributeRow : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"}, attrAdd{*this, "attrAdd"};
    };
    Member<Node> heroIcon{*this, "heroIcon"}, heroQuality{*this, "heroQuality"}, noStar{*this, "noStar"},
        imgNewSkill{*this, "imgNewSkill"}, ndCost{*this, "ndCost"}, ndCostIcon{*this, "ndCostIcon"},
        ndCards{*this, "ndCards"};
    Member<engine::Text> heroName{*this, "heroName"}, lbCards{*this, "lbCards"},
        lbNeededLevel{*this, "lbNeededLevel"}, lbTalentLv{*this, "lbTalentLv"}, lbCost{*this, "lbCost"};
    Maybe<Node> lbNoCards{*this, "lbNoCards"};
    Members<Node> curStar{*this, "curStar"}, nextStar{*this, "nextStar"};
    PlacesInOrder<Node> heroSlot{*this, "heroSlot"};
    Members<AttributeRow> heroAttr{*this, "heroAttr"};
    Member<Button> btUpgrade{*this, "btUpgrade"};

    HeroInfo hero;
    config::herostar row;  // requirements of the next star
    std::vector<std::shared_ptr<UIHeroHead>> heads;
    std::vector<PtrTo<record::hero>> slots;  // null for empty slots
    PtrsTo<record::hero> cards;
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs args) override {  // args: hero
        hero = HeroInfo(args[0]);
        row = Heroes().GetStarUpgradeTmpl(hero.quality(), hero.star());
        slots.resize(static_cast<size_t>(std::clamp<int64_t>(row.amount(), 0, HeroManager::MAX_HERO)));
        for (Node& slot : heroSlot) heads.push_back(AddHeroHead(slot, 0.65f));
        PlaceSlots();
        PtrsTo<record::hero> owned = Heroes().GetHeroList();
        for (auto card = owned.rbegin(); card != owned.rend(); ++card)
            if ((*card)->tmplId() == hero.tmplId() && (*card)->dataId() != hero.id()) cards.push_back(*card);
        MakeList();
        static constexpr const char* attributes[] = {"攻击", "防御", "魔法", "带兵"};
        for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, std::size(attributes)); ++i)
            heroAttr[i].RootAs<Widget>().OnClick([this, i] {
                OpenHint(heroAttr[i].Root(), HintSide::Up, "hint.hintheroattrbrief", attributes[i - 1]);
            });
        btUpgrade->OnClick([this] { Upgrade(); });
        Refresh();
    }

    // Centres the first row of slots vertically if the second row isn't used.
    void PlaceSlots() {
        constexpr int ofARow = 3;
        if (slots.size() > ofARow || !heroSlot.Has(ofARow + 1) || IsPlacedByParent(heroSlot[1])) return;
        const float second = heroSlot[ofARow + 1].Position().y;
        for (int i = 1; i <= ofARow; ++i) {
            const Vec2 place = heroSlot[i].Position();
            heroSlot[i].SetPosition(place.x, (place.y + second) / 2);
        }
    }

    void MakeList() {
        constexpr Size full{150, 170};  // size of a small hero cell
        if (ndCards->GetSize().height <= 0) {
            const Size room = EnsureSize(*ndCards);
            ndCards->SetSize({room.width, std::min(room.height, full.height)});
        }
        const float scale = ndCards->GetSize().height / full.height;
        const Size cell{full.width * scale, full.height * scale};
        auto make = [cell, scale]() -> NodePtr {
            auto holder = New<Node>();
            auto card = AppStatic->createView("hero.uitinyhero");
            card->SetPosition(cell.width / 2, cell.height / 2);
            card->SetScale(scale);
            auto worth = AppStatic->createView("base.view.uiemptyview", "ui/hero/hero_upgradestar_node.csb");
            worth->SetPosition(cell.width / 2, cell.height / 2);
            holder->AddChild(card);
            holder->AddChild(worth);
            return holder;
        };
        list =
            AddList(*ndCards,
                    {.make = make,
                     .cellSize = cell,
                     .update = [this](Node& view, const PtrTo<record::hero>& card) { FillCard(view, card); },
                     .touched = [this](const PtrTo<record::hero>& card) { Choose(card); },
                     .horizontal = true});
        list->UpdateData({cards.begin(), cards.end()});
        if (lbNoCards) lbNoCards->SetVisible(cards.empty());
    }

    void FillCard(Node& view, const PtrTo<record::hero>& card) {
        bool chosen = IsChosen(card), inTeam = OneRecord<record::team>({.heroId = card->dataId()}) != nullptr;
        dynamic_cast<UITinyHero&>(*view.Children()[0])
            .Update(card, chosen, chosen || inTeam || ChosenUpgradePoints() >= row.amount(), inTeam);
        Node& badge = *view.Children()[1];
        badge.SetVisible(UpgradePoints(card) > 1);
        FindPart<engine::Text>(badge, "lbWorth").SetText(std::to_string(UpgradePoints(card)));
    }

    bool IsChosen(const PtrTo<record::hero>& card) const {
        return std::find(slots.begin(), slots.end(), card) != slots.end();
    }
    int64_t ChosenUpgradePoints() const {
        int64_t sum = 0;
        for (const auto& card : slots) sum += card ? UpgradePoints(card) : 0;
        return sum;
    }

    void Choose(const PtrTo<record::hero>& card) {
        auto place = std::find(slots.begin(), slots.end(), card);
        if (place != slots.end()) {
            *place = nullptr;
            return Refresh();
        }
        if (OneRecord<record::team>({.heroId = card->dataId()})) return FloatMsg("该英雄在队伍中", false);
        if (OneRecord<record::herotrain>({.heroId = card->dataId()}))
            return FloatMsg("该英雄在训练中", false);
        place = std::find(slots.begin(), slots.end(), nullptr);
        if (place == slots.end()) return;
        *place = card;
        Refresh();
    }

    Cost Price() const { return {DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, row.crystalCost()}; }

    void Refresh() {
        const int star = hero.star();
        ShowHeroFigure(*heroIcon, hero.tmpl());
        heroName->SetText(hero.tmpl().name());
        SetQuality(*heroQuality, hero.quality());
        ShowStars(curStar, star);
        ShowStars(nextStar, star + 1);
        noStar->SetVisible(star == 0);
        const bool isYoung = hero.level() < row.playerlevel();
        lbCards->SetVisible(!isYoung);
        SetLocalString(*lbCards, ChosenUpgradePoints(), row.amount());
        lbNeededLevel->SetVisible(isYoung);
        lbNeededLevel->SetText(NeededLevelText());
        ShowGains(star, hero.quality());
        for (int i = 1; i <= heroSlot.Count(); ++i) ShowSlot(i);
        SetCostComp({.icon = &*ndCostIcon, .amount = &*lbCost}, Price());
        GrayUnlessPayable(*btUpgrade, {Price()}, ChosenUpgradePoints() < row.amount());
        for (int i = 0; i < static_cast<int>(cards.size()); ++i) list->RefreshRow(i);
    }

    std::string NeededLevelText() const { return GetDesc("需要英雄达到{1}级", row.playerlevel()); }

    void ShowGains(int star, int64_t quality) {
        AttributeMap now = hero.Attributes(star, hero.level()),
                     next = hero.Attributes(star + 1, hero.level());
        for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, std::size(heroAttributes)); ++i) {
            const char* attribute = heroAttributes[i - 1];
            SetLocalString(*heroAttr[i].attrVal, now[attribute]);
            SetLocalString(*heroAttr[i].attrAdd, next[attribute] - now[attribute]);
            PlaceAfter(*heroAttr[i].attrAdd, *heroAttr[i].attrVal, textGap);
        }
        bool opensSkill = false;
        for (int pos = 1; pos <= skillSlots; ++pos) {
            const config::skillplace slot = Heroes().GetSkillPosOpenTmpl(quality, pos);
            opensSkill = opensSkill || (slot && slot.star() == star + 1);
        }
        imgNewSkill->SetVisible(opensSkill);
        lbTalentLv->SetVisible(!opensSkill);
        auto roman = [&](int at) {
            return GetDesc("romannum" + std::to_string(Heroes().GetTalentLv(quality, at)));
        };
        SetLocalString(*lbTalentLv, roman(star), roman(star + 1));
    }

    void ShowSlot(int number) {
        auto index = static_cast<size_t>(number - 1);
        bool used = index < slots.size();
        heroSlot[number].SetVisible(used);
        if (!used) return;
        auto card = slots[index];
        UIHeroHead& head = *heads[index];
        if (card)
            head.Update(card, {.onClick = [this, card] { Choose(card); }, .removable = true});
        else
            head.Update(nullptr);
    }

    void Upgrade() {
        if (hero.level() < row.playerlevel()) return FloatMsg(NeededLevelText(), false);
        if (ChosenUpgradePoints() < row.amount()) return FloatMsg("请先在界面下方点选足够的英雄卡", false);
        if (!AskForPayment(Price())) return;
        request::Hero_UpgradeStar request{.heroId = hero.id(), .usedHeroIds = {}};
        for (const auto& card : slots)
            if (card) request.usedHeroIds.push_back(card->dataId());
        AskServer(*this, request, [this, former = hero.star()] {
            CloseSecondaryView(*this);
            AwaitRecords([risen = hero, former] { return risen.star() > former; },
                         [id = hero.id()] { AppStatic->createView("hero.uiheroselectskill", id); });
        });
    }
};

const ViewClass heroUpgradeStarView{"hero.uiheroupgradestar",
                                    {.layout = "ui/hero/hero_upgratestar.csb", .popup = true},
                                    Make<UIHeroUpgradeStar>};

}  // namespace
