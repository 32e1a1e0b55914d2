#include "app/views/player/seasonblock.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/season/promotion.h"
#include "config/season.h"
#include "record/player.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

void SeasonBlock::Start() {
    btSeasonHint_->OnClick([this] { OpenHint(*btSeasonHint_, HintSide::Down, "hint.hintplayerseaonscore"); });
    Refresh();
}

void SeasonBlock::Refresh() {
    const KeepCurrent kept(profile_, [this] { Refresh(); });
    const auto profile = CampaignMapMgr::Profile();
    lySeason_->SetVisible(profile != nullptr);
    if (!profile) return;
    const SeasonScore season(*profile);
    const bool known = static_cast<bool>(season.level);
    for (Node* node : std::initializer_list<Node*>{&*lbSeason_, &*lbSeasonScore_, &*btSeasonHint_})
        node->SetVisible(known);
    SetLocalString(*lbSeason_, season.LevelName(*profile));
    SetLocalString(*lbSeasonScore_, season.score, season.maximum > 0 ? season.maximum : season.score);
    AvoidOverlap(*lbSeasonScore_, *lbSeason_);
    barSeason_->SetPercent(season.Percent());

    lyPromotion_->SetVisible(known && season.level.upreward() > 0 && season.maximum > 0 &&
                             !War().getWarLevelUpRewardTmpl().empty());
    if (!lyPromotion_->IsVisible()) return;
    lbWaiting_->SetVisible(season.score >= season.maximum && !season.nextOpen);
    SetLocalString(*lbWaiting_, season.missingPlayers);
    SetLocalString(*lbScore_, season.score);
    ShowRewards(season);
    SetUpPromotion(profile_, *btPromote_, season,
                   "下一赛季段人数不足{1}人,暂时无法开启."
                   "晋级后，可获得当前晋级奖励，但会继续停留在本赛季直到晋级人数达到{2}人");
}

void SeasonBlock::ShowRewards(const SeasonScore& season) {
    const auto rewards = War().getWarLevelUpRewardTmpl();
    int target = 0;
    int64_t targetScore = 0;
    for (int i = 1; i <= reward_.Count(); ++i) {
        Reward& slot = reward_[i];
        if (!slot.btReward) {
            SetLocalString(*slot.lbScore, season.maximum);
            continue;
        }
        const bool has = i <= std::ssize(rewards);
        slot.Root().SetVisible(has);
        if (!has) continue;
        const config::promotionreward row = rewards[static_cast<size_t>(i) - 1];
        const int64_t score = row.score();
        const float place = static_cast<float>(score) / static_cast<float>(season.maximum);
        Node& shown = slot.Root();
        const Vec2 along = barSeason_->ToWorld({barSeason_->GetSize().width * place, 0});
        shown.SetPosition(shown.Parent()->ToLocal(along).x, shown.Position().y);
        SetLocalString(*slot.lbScore, score);
        GrayNode(*slot.btReward, score <= season.score || HasChosenPromotion());
        slot.btReward->OnClick([row] { OpenFeature("player.uipromotionreward", row); });
        if (target == 0 && score > season.score) target = i, targetScore = score;
    }
    ShowTarget(season, target, targetScore);
}

void SeasonBlock::ShowTarget(const SeasonScore& season, int slot, int64_t score) {
    const bool risen = HasChosenPromotion();
    const int64_t needed = season.level.openPlayerAmount();
    for (int i = 1; i <= imgTarget_.Count(); ++i) imgTarget_[i].SetVisible(!risen && i == slot);
    lbTarget_->SetVisible(risen || slot > 0);
    if (!risen)
        SetLocalString(*lbTarget_, score);
    else if (season.nextOpen)
        lbTarget_->SetText(GetDesc("你已选择了晋级，下赛季开始时会加入高等级赛季"));
    else
        lbTarget_->SetText(GetDesc("下赛季不满{1}人,需等晋级人数达到{2}人后,才会自动晋级", needed, needed));
    for (Node& icon : imgTarget_) PlaceAfter(icon, *lbTarget_, textGap);
}
