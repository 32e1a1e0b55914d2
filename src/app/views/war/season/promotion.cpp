#include "app/views/war/season/promotion.h"

#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "engine/engine.h"
#include "message/season.h"
#include "record/player.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

bool HasChosenPromotion() {
    const auto profile = CampaignMapMgr::Profile();
    return profile && profile->warLevelUpReward() > profile->warLevel();
}

void SetUpPromotion(ViewBase& view, engine::Button& button, const SeasonScore& season,
                    const std::string& closedText) {
    const int64_t lordLevel = season.level.playerMaxLevel(), players = season.level.openPlayerAmount();
    std::string refusal;
    if (HasChosenPromotion())
        refusal = season.nextOpen ? GetDesc("您已晋级,请等待下个赛季开始")
                                  : GetDesc("赛季结束后,晋级人数达到{1}人后,会自动晋级", players);
    else if (PlayerRecord()->level() < lordLevel)
        refusal = GetDesc("需领主{1}级才可晋级", lordLevel);
    const std::string question = season.nextOpen
                                     ? GetDesc(
                                           "                            是否确认晋级？\n"
                                           "晋级后可获得晋级奖励,且提升建筑及领主等级上限，面临更强大的对手")
                                     : GetDesc(closedText, players, players);
    GrayNode(button, !refusal.empty());
    button.OnClick([&view, refusal, question] {
        if (!refusal.empty()) return FloatMsg(refusal, false);
        auto rise = [&view] {
            AskServer(view, request::WarCam_UpgradeWarLevel(), [] { FloatMsg("晋级成功", true); });
        };
        // The dialog centers the text itself, so the leading blanks are removed.
        Confirm({.text = question.substr(question.find_first_not_of(' ')),
                 .ok = view.WeakCallback(rise),
                 .okTitle = GetDesc("确定"),
                 .cancelTitle = GetDesc("取消")});
    });
}
