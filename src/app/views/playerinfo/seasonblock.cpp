#include "app/views/playerinfo/seasonblock.h"

#include "app/controls/common/localization.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/viewutil.h"
#include "app/controls/message/messagedelegate.h"
#include "app/controls/message/msgtag.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/views/base/features.h"
#include "engine/engine.h"

using namespace engine;

namespace {

// He has decided to rise; it happens between the seasons.
bool HasRisen(const WarLevelProgress& progress) { return progress.info->Int("warLevelUpReward") > progress.info->Int("warLevel"); }

}  // namespace

void SeasonBlock::Start() {
    btSeasonHint_->OnClick([this] { OpenHint(*btSeasonHint_, HintSide::Down, "hint.hintplayerseaonscore"); });
    ListenPlayerDataChange(profile_, {"dsplayerinfo"}, [this] { Refresh(); });
    Refresh();
}

void SeasonBlock::Refresh() {
    const WarLevelProgress progress;
    lySeason_->SetVisible(progress.info != nullptr);
    if (!progress.info) return;
    const bool known = static_cast<bool>(progress.row);
    const int64_t maximum = progress.maxScore > 0 ? progress.maxScore : progress.score;
    for (Node* node : std::initializer_list<Node*>{&*lbSeason_, &*lbSeasonScore_, &*btSeasonHint_}) node->SetVisible(known);
    SetLocalString(*lbSeason_, progress.SeasonName());
    SetLocalString(*lbSeasonScore_, progress.score, maximum);
    const double share = maximum > 0 ? 100.0 * static_cast<double>(progress.score) / static_cast<double>(maximum) : 0;
    barSeason_->SetPercent(static_cast<float>(std::clamp(share, 0.0, 100.0)));

    const auto rewards = War().getWarLevelUpRewardTmpl();
    lyPromotion_->SetVisible(known && progress.row.Int("upreward") > 0 && !rewards.empty() && progress.maxScore > 0);
    if (!lyPromotion_->IsVisible()) return;
    lbWaiting_->SetVisible(progress.isFull && !progress.nextIsOpen);
    SetLocalString(*lbWaiting_, progress.missing);
    SetLocalString(*lbScore_, progress.score);
    ShowRewards(progress);
    ShowPromotion(progress);
}

void SeasonBlock::ShowRewards(const WarLevelProgress& progress) {
    const auto rewards = War().getWarLevelUpRewardTmpl();
    int target = 0;
    int64_t targetScore = 0;
    for (int i = 1; i <= reward_.Count(); ++i) {
        Reward& slot = reward_[i];
        if (!slot.btReward) {
            SetLocalString(*slot.lbScore, progress.maxScore);
            continue;
        }
        const bool has = i <= std::ssize(rewards);
        slot.Root().SetVisible(has);
        if (!has) continue;
        const script::Table row = rewards[static_cast<size_t>(i) - 1];
        const int64_t score = row.Int("score");
        const float place = static_cast<float>(score) / static_cast<float>(progress.maxScore);
        slot.Root().SetPosition(lyPromotion_->GetSize().width * place, reward_[reward_.Count()].Root().Position().y);
        SetLocalString(*slot.lbScore, score);
        GrayNode(*slot.btReward, score <= progress.score || HasRisen(progress));
        slot.btReward->OnClick([row] { OpenFeature("player.uipromotionreward", row); });
        if (target == 0 && score > progress.score) target = i, targetScore = score;
    }
    ShowTarget(progress, target, targetScore);
}

void SeasonBlock::ShowTarget(const WarLevelProgress& progress, int slot, int64_t score) {
    const bool risen = HasRisen(progress);
    const int64_t needed = progress.row.Int("openPlayerAmount");
    for (int i = 1; i <= imgTarget_.Count(); ++i) imgTarget_[i].SetVisible(!risen && i == slot);
    lbTarget_->SetVisible(risen || slot > 0);
    if (!risen)
        lbTarget_->SetText(GetDesc("达到{1}积分可获得", score));
    else if (progress.nextIsOpen)
        lbTarget_->SetText(GetDesc("你已选择了晋级，下赛季开始时会加入高等级赛季"));
    else
        lbTarget_->SetText(GetDesc("下赛季不满{1}人,需等晋级人数达到{2}人后,才会自动晋级", needed, needed));
}

void SeasonBlock::ShowPromotion(const WarLevelProgress& progress) {
    const int64_t lordLevel = progress.row.Int("playerMaxLevel"), needed = progress.row.Int("openPlayerAmount");
    std::string refusal;
    if (HasRisen(progress))
        refusal = progress.nextIsOpen ? GetDesc("您已晋级,请等待下个赛季开始") : GetDesc("赛季结束后,晋级人数达到{1}人后,会自动晋级", needed);
    else if (NeedPlayer()->Int("level") < lordLevel)
        refusal = GetDesc("需领主{1}级才可晋级", lordLevel);
    GrayNode(*btPromote_, !refusal.empty());
    btPromote_->OnClick([this, progress, refusal] { refusal.empty() ? AskToRise(progress) : FloatMsg(refusal, false); });
}

void SeasonBlock::AskToRise(const WarLevelProgress& progress) {
    const int64_t needed = progress.row.Int("openPlayerAmount");
    const std::string text =
        progress.nextIsOpen
            ? GetDesc("                            是否确认晋级？\n晋级后可获得晋级奖励,且提升建筑及领主等级上限，面临更强大的对手")
            : GetDesc("下一赛季段人数不足{1}人,暂时无法开启.晋级后，可获得当前晋级奖励，但会继续停留在本赛季直到晋级人数达到{2}人", needed, needed);
    auto rise = [this] {
        MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::WarCam_UpgradeWarLevel, {}, true, SafeAckFunc(profile_, [](const TqrNetMsg& reply) {
                                             const std::string error = reply.ReadString();
                                             FloatMsg(error.empty() ? "晋级成功" : error, error.empty());
                                         }));
    };
    Confirm(*TheEngine().RunningScene(), {.text = text, .ok = profile_.Tied(rise), .okTitle = "确定", .cancelTitle = "取消"});
}
