#include "app/views/base/animationutil.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/signalcolors.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/rewardbar.h"
#include "base/chance.h"
#include "base/log.h"
#include "config/equipment.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "rules/economy/amounttext.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

constexpr double scatterSeconds = 7 / 12.0, flySeconds = 5 / 12.0, spacing = 1 / 30.0;
constexpr Color experienceColor{157, 204, 244};

template <class Place>
std::optional<CurrencyPlace> FindRewardBarPlace(const Place& placeOn) {
    for (const char* name : {"worldmap.ui.uimain", "city.uicitymainuicurrency", "war.country.uicountry"}) {
        const NodePtr view = SearchUINode(name);
        if (auto* bar = dynamic_cast<RewardBar*>(view.get()))
            if (const std::optional<Vec2> place = placeOn(*bar)) return CurrencyPlace{*place, view};
    }
    printInfo("no bar shows the reward");
    return std::nullopt;
}

FlyPoint FindBarPosition(FlyPoint (RewardBar::*place)() const) {
    const auto found = FindRewardBarPlace([place](const RewardBar& bar) { return (bar.*place)(); });
    return found ? FlyPoint(found->place) : FlyPoint();
}

void FlyPiece(Node& piece, double delay, Vec2 source, Vec2 target, std::function<void()> starts,
              std::function<void()> lands) {
    piece.SetCascadeOpacity(true);
    piece.SetVisible(false);
    Vec2 scattered = source + Vec2{base::RandomBetween(-100.f, 100.f), base::RandomBetween(0.f, 120.f)};
    piece.Run(Sequence({Wait(delay), Call([&piece, source, starts = std::move(starts)] {
                            piece.SetPosition(source);
                            piece.SetVisible(true);
                            if (starts) starts();
                        }),
                        Eased(MoveTo(scatterSeconds, scattered), Ease(Curve::Cubic, Direction::Out)),
                        Parallel({Eased(MoveTo(flySeconds, target), Ease(Curve::Cubic, Direction::In)),
                                  Sequence({Wait(19 / 60.0), FadeOut(0.1)})}),
                        Call([lands = std::move(lands)] {
                            if (lands) lands();
                        }),
                        RemoveSelf()}));
}

void FloatAmount(int64_t amount, Vec2 source, Color color) {
    auto label = New<Text>(std::to_string(amount), 30, boldFont);
    label->SetTextColor(color);
    label->SetOutline({41, 41, 41}, 3);
    label->SetPosition(source + Vec2{0, 20});
    TheEngine().RunningScene()->AddChild(label, 3);
    label->Run(
        Parallel({MoveTo(1, source + Vec2{0, 100}), Sequence({Wait(0.75), FadeOut(0.25), RemoveSelf()})}));
}

constexpr int64_t mostPieces = 1000;  // limits the animation to about half a minute

void FlyIcons(int64_t count, const std::string& icon, Vec2 source, Vec2 target, const std::string& sound,
              const std::function<void(int64_t index)>& lands = nullptr) {
    for (int64_t i = 0; i < std::min(count, mostPieces); ++i) {
        NodePtr piece = GetIconNode(icon);
        piece->SetScale(7 / 16.f);
        TheEngine().RunningScene()->AddChild(piece, 3);
        std::string path = "audio/sound/base/currency_" + sound;
        FlyPiece(
            *piece, static_cast<double>(i) * spacing, source, target,
            [path] { PlayEffect(path + "_collect.mp3"); },
            [path, lands, i] {
                PlayEffect(path + "_ding.mp3");
                if (lands) lands(i);
            });
    }
}

int64_t PieceAmount(int64_t total, int64_t count, int64_t index) {
    int64_t each = total / count;
    return index + 1 < count ? each : total - each * (count - 1);
}

int64_t PieceCount(int64_t amount, int64_t each) { return (amount + each - 1) / each; }

}  // namespace

void LockCurrenciesWhileShown(ViewBase& popup, const DropList& gains, const std::string& holder) {
    constexpr double untilGone = 0xffffff;
    const NodePtr shown = SearchUINode("city.uicitymainuicurrency");
    auto each = [gains, held = std::weak_ptr(shown)](auto&& apply) {
        const NodePtr view = held.lock();
        if (auto* bar = dynamic_cast<RewardBar*>(view.get()))
            for (const Drop& gain : gains)
                if (GetRootDropType(gain.type) == DROP_TYPE::Currency) apply(*bar, gain.param);
    };
    each([&](RewardBar& bar, int64_t currency) { bar.LockCurrency(currency, holder, untilGone); });
    popup.OnCleanup([each, holder] {
        each([&](RewardBar& bar, int64_t currency) { bar.UnlockCurrency(currency, holder); });
    });
}

std::optional<CurrencyPlace> SearchCurrencyGetDestPos(int type) {
    return FindRewardBarPlace([type](const RewardBar& bar) { return bar.GetResDestPos(type); });
}
FlyPoint SearchPlayerXPGetDestPos() { return FindBarPosition(&RewardBar::GetXPDestPos); }
FlyPoint SearchTeamHeroXPGetDestPos() { return FindBarPosition(&RewardBar::GetHeroXPDestPos); }
FlyPoint SearchItemGetDestPos() { return FindBarPosition(&RewardBar::GetItemDestPos); }

void ResourceGet(int type, int64_t amount, FlyPoint source, FlyPoint target, bool feeds) {
    if (!source || !CURRENCY_NAME(type)) return;
    const auto goal = target ? CurrencyPlace{*target, nullptr} : SearchCurrencyGetDestPos(type);
    if (!goal) return;
    constexpr int64_t most = 30;
    constexpr const char* holder = "AnimationUtil";
    int64_t count = std::min(most, type == CURRENCY_TYPE::RMB ? amount : PieceCount(amount, 150));
    if (auto* bar = dynamic_cast<RewardBar*>(goal->bar.get())) bar->LockCurrency(type, holder, 3);
    auto lands = [view = std::weak_ptr(goal->bar), type, amount, count, feeds](int64_t index) {
        const NodePtr shown = view.lock();
        auto* bar = dynamic_cast<RewardBar*>(shown.get());
        if (!bar || !feeds) return;
        bar->AddCurrency(type, PieceAmount(amount, count, index));
        if (index + 1 == count) bar->UnlockCurrency(type, holder);
    };
    FlyIcons(count, CurrencyIcon(type), *source, goal->place, CURRENCY_NAME(type), lands);
    FloatAmount(amount, *source, GetQualityColor(CurrencyManager::GetCurrencyQuality(type)));
}

void PlayerXPGet(int64_t amount, FlyPoint source, FlyPoint target) {
    if (!source) return;
    if (!target) target = SearchPlayerXPGetDestPos();
    if (!target) return;
    FlyIcons(PieceCount(amount, 1000), "other/playerxp", *source, *target, "xp");
    FloatAmount(amount, *source, experienceColor);
}

void TeamHeroXPGet(int64_t amount, FlyPoint source, FlyPoint target) {
    if (!source) return;
    if (!target) target = SearchTeamHeroXPGetDestPos();
    if (!target) return;
    FlyIcons(PieceCount(amount, 1000), "currency/heroxp", *source, *target, "xp");
    FloatAmount(amount, *source, experienceColor);
}

void ItemGet(int64_t templateId, int64_t count, FlyPoint source, FlyPoint target) {
    const config::item item = Items().GetItemOrEquip(templateId);
    if (!source || !item) return;
    if (!target) target = SearchItemGetDestPos();
    if (!target) return;
    FlyIcons(count, "item/" + item.icon(), *source, *target, "xp");
}

void CreateResourceAnima(int count, const std::function<NodePtr(int)>& make, Vec2 source, Vec2 target,
                         std::function<void(int)> arrived) {
    for (int i = 0; i < std::min<int64_t>(count, mostPieces); ++i)
        FlyPiece(*make(i), i * spacing, source, target, nullptr, [arrived, i] {
            if (arrived) arrived(i);
        });
}

void Celebrate(Node& place, const std::string& occasion, std::function<void()> begun, bool sounds) {
    const std::string skeleton = "skeleton/ui/celebration";
    if (sounds && occasion != "victory")  // "victory" has its own music
        PlayEffect(occasion == "reward" ? "audio/sound/base/reward.mp3" : "audio/sound/base/lvup.mp3");
    SetSkeletonAnima(place, skeleton, occasion, place.WeakCallback([&place, skeleton, occasion] {
        SetSkeletonAnima(place, skeleton, occasion + "_rest");
    }),
                     std::move(begun));
    place.OnCleanup([] { Guides().Trigger(); });  // starts guides that waited for the celebration to end
}

void PopIn(Node& node, double delay) {
    node.SetEffectScale(0.01f);
    node.Run(Sequence({Wait(delay), Call([] { PlayEffect("audio/sound/base/pop.mp3"); }),
                       Eased(EffectScaleTo(0.14, 1.2f), Ease(Curve::Cubic, Direction::Out)),
                       Eased(EffectScaleTo(0.12, 1), Ease(Curve::Sine, Direction::InOut))}));
}

void Flip(Node& node) {
    constexpr double half = 0.13;
    constexpr int flipTag = 3102;
    if (node.IsRunningAction(flipTag)) return;
    node.Run(Sequence({Eased(EffectScaleTo(half, 0.01f, 1), Ease(Curve::Sine, Direction::In)),
                       Eased(EffectScaleTo(half, 1), Ease(Curve::Sine, Direction::Out))}),
             flipTag);
}

void AnimateNumber(Text& text, double from, double to) {
    constexpr int countTag = 3103;
    text.StopAction(countTag);
    text.SetTint(to > from ? enoughColor : lackingColor);
    const std::string last = text.GetText();
    auto show = [&text, from, to, last, shown = last](Node&, double share) mutable {
        if (text.GetText() != shown && text.GetText() != last)
            return text.SetTint({});  // the text has been changed meanwhile
        if (share < 1)
            SetLocalString(text, ShortAmountText(std::round(from + (to - from) * share)));
        else
            text.SetText(last);
        shown = text.GetText();
    };
    text.Run(
        Sequence({Eased(Tween(0.5, show), Ease(Curve::Cubic, Direction::Out)), Wait(0.5), TintTo(0.2, {})}),
        countTag);
}

void blink(Node& node) {
    auto set = [&node](bool on) { return Call([&node, on] { SetNodeOverlay(node, on); }); };
    node.Run(
        Sequence({Wait(0.2), set(true), Wait(0.2), set(false), Wait(0.2), set(true), Wait(0.2), set(false)}));
}

void blinkFade(Node& node, double seconds, uint8_t low) {
    node.Run(Forever(Sequence({FadeTo(seconds, low), FadeTo(seconds, 255)})));
}
