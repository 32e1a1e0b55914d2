#include "app/views/hero/uiherocommonnode.h"

#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/rowplaces.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "config/heroes.h"
#include "engine/engine.h"
#include "engine/touch.h"
#include "message/heroes.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"

using namespace engine;

namespace {

constexpr double holdDelay = 0.7, repeatInterval = 0.11;

std::string ShortNumber(int64_t value) {
    if (value >= 1000000) return std::to_string(value / 1000000) + "M";
    return value >= 1000 ? std::to_string(value / 1000) + "k" : std::to_string(value);
}

}  // namespace

void UIHeroCommonNode::onCreate(CallArgs args) {
    previewExp_ = args[0].AsFunction();
    previewLevel_ = args[1].AsFunction();
    if (script::Function close = args[2].AsFunction()) {
        Size screen = TheEngine().VisibleSize();
        // Covers the whole screen, wherever the popup is.
        lyTouch->SetSize({screen.width * 2, screen.height * 2});
        lyTouch->OnClick([this, close] {
            EndPress(false);
            close();
        });
    }
    for (int number = 1; number <= panel.Count(); ++number) {
        panel[number].btnAdd->SetSwallowTouches(true);
        panel[number].btnAdd->OnTouch([this, number](Widget::TouchStep step, const Touch& touch) {
            if (step == Widget::TouchStep::Began) BeginPress(number);
            if (step != Widget::TouchStep::Began && step != Widget::TouchStep::Moved &&
                press_.panel == number)
                EndPress(!touch.isLost);
        });
    }
    RegisterGuidePlace(*this, "book", [this](int64_t) {
        for (int number = panel.Count(); number >= 1; --number)
            if (ItemCount(number) > 0 && !IsAtPlayerLevel()) return GuidePlace{panel[number].btnAdd->Self()};
        return GuidePlace{};
    });
    middle_ = (panel[1].Root().Box().x + panel[3].Root().Box().Right()) / 2;
    SetUpdate([this](double elapsed) { UpdatePress(elapsed); });
}

// The table lists the best items last; the panels show them first.
config::experienceitem UIHeroCommonNode::TableRowOfPanel(int panel) {
    return Heroes().ExperienceItemRows().Sub(4 - panel);
}
int64_t UIHeroCommonNode::ItemCount(int panel) {
    auto item = OneRecord<record::item>({.tmplId = TableRowOfPanel(panel).itemid()});
    return item ? std::max<int64_t>(0, item->stack()) : 0;
}
int64_t UIHeroCommonNode::ExperienceOfItem(int panel) { return ExpOfItem(TableRowOfPanel(panel).itemid()); }

bool UIHeroCommonNode::IsAtPlayerLevel() const { return hero_.level() >= PlayerRecord()->level(); }

void UIHeroCommonNode::OnUpdae(const HeroInfo& hero) {
    const bool isHeld = press_.panel && hero.id() == hero_.id();
    hero_ = hero;
    if (!isHeld) press_ = {};
    RefreshPanels();
    if (isHeld) SetItemCount(press_.chosen);
}

void UIHeroCommonNode::RefreshPanels() {
    bool limited = IsAtPlayerLevel();
    lbinfo->SetVisible(!limited);
    lblimitText->SetVisible(limited);
    for (int number = 1; number <= panel.Count(); ++number) {
        int64_t stock = ItemCount(number);
        panel[number].lbAmt->SetText(std::to_string(stock));
        panel[number].lbexpVal->SetText(ShortNumber(ExperienceOfItem(number)));
        bool gray = limited || stock == 0;
        GrayNode(panel[number].Root(), gray);
        if (number == 3) panel[number].Root().SetVisible(!gray);
    }
    CenterVisibleNodes(NodesOf(panel), middle_);
}

bool UIHeroCommonNode::BeginPress(int number) {
    if (press_.panel || !hero_.OwnedRecord() || ItemCount(number) == 0 || IsAtPlayerLevel()) return false;
    int64_t worth = ExperienceOfItem(number), lacking = ExpToLordsLevel(hero_.OwnedRecord());
    if (worth <= 0) return false;
    if (lacking == 0) {
        FloatMsg("该英雄已满级", false);
        return false;
    }
    const int64_t quality = hero_.quality();
    const int64_t lastLevel = Heroes().GetLevelMaxExp(quality, Heroes().GetLevelMax(quality) - 1).Int();
    // One press gives at most the experience for the last level. No other level needs more.
    lacking = std::min(lacking, lastLevel - hero_.exp());
    press_ = {.panel = number, .limit = (lacking + worth - 1) / worth};
    SetItemCount(1);
    return true;
}

void UIHeroCommonNode::UpdatePress(double elapsed) {
    if (!press_.panel) return;
    press_.held += elapsed;
    if (press_.held <= holdDelay) return;
    int due = static_cast<int>((press_.held - holdDelay) / repeatInterval) + 1;
    while (press_.repeats < due) SetItemCount(press_.chosen + ++press_.repeats / 3 + 1);
}

void UIHeroCommonNode::SetItemCount(int64_t count) {
    int64_t stock = ItemCount(press_.panel);
    press_.chosen = std::min({count, press_.limit, stock});
    ItemPanel& held = panel[press_.panel];
    held.lbAmt->SetText(std::to_string(stock - press_.chosen));
    if (press_.chosen >= press_.limit || press_.chosen >= stock) GrayNode(held.Root(), true);

    Progress after = ProgressAfter(press_.chosen * ExperienceOfItem(press_.panel));
    if (previewExp_) previewExp_(hero_.quality(), after.level, after.exp);
    if (previewLevel_) previewLevel_(after.level);
    if (after.level < PlayerRecord()->level()) return;
    for (ItemPanel& each : panel) GrayNode(each.Root(), true);
    lbinfo->SetVisible(false);
    lblimitText->SetVisible(true);
}

// Returns the hero's level and experience after a gain. A hero can't rise above the player's level.
UIHeroCommonNode::Progress UIHeroCommonNode::ProgressAfter(int64_t gain) const {
    Progress now{hero_.level(), hero_.exp()};
    int64_t lord = PlayerRecord()->level();
    for (;;) {
        script::Value whole = Heroes().GetLevelMaxExp(hero_.quality(), now.level);
        if (whole.IsNil()) return now;
        if (now.exp + gain < whole.Int()) return {now.level, now.exp + gain};
        if (now.level >= lord) return {now.level, whole.Int() - 1};
        gain -= whole.Int() - now.exp;
        now = {now.level + 1, 0};
    }
}

void UIHeroCommonNode::EndPress(bool send) {
    Press ended = std::exchange(press_, {});
    if (!ended.panel) return;
    RefreshPanels();
    // Replaces the preview with the hero's current values. Runs after the reply, or
    // immediately if nothing is sent.
    auto restore = [this] {
        if (press_.panel) return;
        RefreshPanels();
        if (previewExp_) previewExp_(hero_.quality(), hero_.level(), hero_.exp());
        if (previewLevel_) previewLevel_(hero_.level());
    };
    const int64_t book = TableRowOfPanel(ended.panel).itemid();
    const auto pays = [&] {
        return AskForPayment({DROP_TYPE::Item, book, static_cast<double>(ended.chosen)});
    };
    if (!send || ended.chosen <= 0 || !pays()) return restore();
    AskServer(
        *this, request::Hero_UseExpItem{.heroId = hero_.id(), .item = book, .amount = ended.chosen},
        [restore] {
            FloatMsg("使用成功", true);
            restore();
        },
        [restore] { restore(); });
}

namespace {
const ViewClass heroCommonNodeView{"hero.uiherocommonnode",
                                   {.layout = "ui/hero/hero_common_node.csb", .parentFirst = true},
                                   Make<UIHeroCommonNode>};
}
