#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/season/promotion.h"
#include "config/season.h"
#include "engine/button.h"
#include "engine/layout.h"
#include "engine/loadingbar.h"
#include "engine/standin.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/seasonbalance.h"

using namespace engine;

namespace {

struct Mark : Scope {
    Member<Button> btReward{*this, "btReward"};
    Member<Text> lbMark{*this, "lbMark"};
};

// The player's present result for the season's end, and the promotion to the next war level.
class UISeasonBalance final : public ViewBase {
    Member<Text> lbSeason{*this, "lbSeason"}, lbTime{*this, "lbTime"}, lbDevote{*this, "lbDevote"},
        lbDevoteScore{*this, "lbDevoteScore"}, lbDevoteNext{*this, "lbDevoteNext"}, lbForce{*this, "lbForce"},
        lbForceScore{*this, "lbForceScore"}, lbForceRatio{*this, "lbForceRatio"},
        lbForceNext{*this, "lbForceNext"}, lbScore{*this, "lbScore"}, lbEnd{*this, "lbEnd"},
        lbNext{*this, "lbNext"};
    Member<Button> btInfo{*this, "btInfo"}, btDevote{*this, "btDevote"}, btForce{*this, "btForce"},
        btScore{*this, "btScore"}, btPromote{*this, "btPromote"};
    Member<Node> lyPromotion{*this, "lyPromotion"};
    // One for each reward of the promotion.
    Members<Node> lyEmblem{*this, "lyEmblem"}, imgNext{*this, "imgNext"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Members<RewardSlot> lyReward{*this, "lyReward"};
    Members<Mark> lyMark{*this, "lyMark"};

    // Loads the layout of the season target's page, and replaces its block for the stage by this view's own.
    void LoadPage() {
        createResourceNode("ui/campaign_battle/nation_season_target.csb");
        Node& page = *getResourceNode();
        const NodePtr block = LoadLayout("ui/campaign_battle/nation_season_target_4.csb");
        for (const char* part : {"lyScore", "lyRanks", "btCountryRank", "btDevoteRank"})
            if (const NodePtr other = page.Find(part)) other->RemoveFromParent();
        for (const char* part : {"lbTime", "btInfo"})  // if both layouts have the part, the block's is used
            if (const NodePtr other = page.Find(part); other && block->Find(part)) other->RemoveFromParent();
        PutInto(FindPart(page, "ndStage"), block);
        BindLayout();
    }

    void onCreate(CallArgs) override {
        LoadPage();
        BindFeature(*btInfo, "war.season.uiseasontargetnew");
        BindFeature(*btDevote, "war.warresult.uiwarresultreward");
        BindFeature(*btForce, "war.warresult.uiwarresultscore");
        btScore->OnClick([this] { OpenHint(*btScore, HintSide::Right, "hint.hintplayerseaonscore"); });
        lbSeason->SetText(SeasonName());
        if (auto season = War().Season())
            SetTimeCountDown(
                *lbTime,
                [](int64_t left) { return DescTime("ddhhmmss", left, {.skipZero = true, .maxUnits = 3}); },
                season->endTime());
        ShowTables();
        ShowPromotion();
    }

    void ShowTables() {
        using namespace seasonbalance;
        auto [reward, moreDevotion] = OwnRewardRow(Devotion);
        SetLocalString(*lbDevote, OwnValue(Devotion));
        SetLocalString(*lbDevoteScore, config::seasonreward(reward).score());
        ShowRewards(lyReward, ReadNumberedDrops(reward, "droptype", "dropparam", "dropamount"));
        lbDevoteNext->SetText(moreDevotion
                                  ? Currencies().GetCurrencyString(static_cast<double>(*moreDevotion))
                                  : GetDesc("无"));

        constexpr double hundredths = 100;
        auto [row, moreForce] = OwnRewardRow(Force);
        const config::seasonfactor factor = row;
        SetLocalString(*lbForce, OwnValue(Force));
        SetLocalString(*lbForceScore, factor.score() / hundredths);
        SetLocalString(*lbForceRatio, factor.rewardRatio() / hundredths);
        lbForceNext->SetText(moreForce ? std::to_string(*moreForce) : GetDesc("无"));
    }

    void ShowPromotion() {
        const KeepCurrent kept(*this, [this] { ShowPromotion(); });
        auto profile = CampaignMapMgr::Profile();
        SeasonScore season = profile ? SeasonScore(*profile) : SeasonScore();
        std::vector<config::promotionreward> rewards;
        if (season.level.upreward()) rewards = War().getWarLevelUpRewardTmpl();
        ArrangePage(!rewards.empty());
        if (rewards.empty()) return;
        bool promoted = HasChosenPromotion();
        int64_t maximum = season.maximum ? season.maximum : season.score;
        lbScore->SetText(std::to_string(season.score));
        lbEnd->SetText(std::to_string(maximum));
        barScore->SetPercent(season.Percent());
        ShowRewardMarks(rewards, season.score, maximum, promoted);
        ShowNextReward(rewards, season, promoted);
        SetUpPromotion(*this, *btPromote, season,
                       "下一赛季段人数不足{1}人,暂时无法开启."
                       "晋级后，可获得当前晋级奖励，但会继续停留在本赛季知道晋级人数达到{2}人");
    }

    // Shows or hides the promotion. Without it, the cards with the rewards extend to the bottom.
    void ArrangePage(bool hasPromotion) {
        constexpr float gap = 8;
        lyPromotion->SetVisible(hasPromotion);
        if (lyEmblem.Count() == 0) return;  // the cards of other layouts keep their size
        for (Node& emblem : lyEmblem) emblem.SetVisible(!hasPromotion);
        for (Button* card : {&*btDevote, &*btForce}) {
            const Size size = card->GetSize();
            const float top = card->Position().y + (1 - card->Anchor().y) * size.height;
            card->SetSize({size.width, hasPromotion ? top - lyPromotion->GetSize().height - gap : top});
        }
    }

    void ShowRewardMarks(const std::vector<config::promotionreward>& rewards, int64_t score, int64_t maximum,
                         bool promoted) {
        ShowInPlaces(lyMark, rewards, [&](Mark& place, const config::promotionreward& reward) {
            int64_t from = reward.score();
            place.lbMark->SetText(std::to_string(from));
            float share = maximum ? static_cast<float>(from) / static_cast<float>(maximum) : 0;
            Node& mark = place.Root();
            const Vec2 along = barScore->ToWorld({barScore->GetSize().width * share, 0});
            mark.SetPosition(mark.Parent()->ToLocal(along).x, mark.Position().y);
            GrayNode(*place.btReward, promoted || from <= score);
            place.btReward->OnClick([reward] { OpenFeature("player.uipromotionreward", reward); });
        });
    }

    void ShowNextReward(const std::vector<config::promotionreward>& rewards, const SeasonScore& season,
                        bool promoted) {
        auto next = std::find_if(rewards.begin(), rewards.end(), [&](const config::promotionreward& reward) {
            return reward.score() > season.score;
        });
        const bool isNear = !promoted && next != rewards.end();
        imgNext.ShowOnly(isNear ? next - rewards.begin() + 1 : 0);
        lbNext->SetVisible(promoted || isNear);
        if (isNear)
            SetLocalString(*lbNext, next->score());
        else if (promoted)
            lbNext->SetText(season.nextOpen ? GetDesc("你已选择了晋级，下赛季开始时会加入高等级赛季")
                                            : GetDesc("赛季结束后,晋级人数达到{1}人后,会自动晋级",
                                                      season.level.openPlayerAmount()));
        constexpr float gap = 20;
        for (Node& icon : imgNext) PlaceAfter(icon, *lbNext, gap);
    }
};

const ViewClass seasonBalanceView{"war.season.uiseasonbalance", {}, Make<UISeasonBalance>};

}  // namespace
