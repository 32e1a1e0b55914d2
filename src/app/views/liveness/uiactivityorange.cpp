#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "base/chance.h"
#include "config/activities.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/dropmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/limitedhero.h"
#include "script/bind.h"

using namespace engine;

namespace {

constexpr const char* none = "无";

class UIActivityOrangeNode final : public ViewBase {
    Member<engine::Text> rank{*this, "rank"}, name{*this, "name"}, score{*this, "score"},
        scoreAdd{*this, "scoreAdd"};

  public:
    void onUpdate(const LimitedHero::RankingEntry& player) {
        SetLocalString(*rank, player.rank);
        SetLocalString(*name, player.name);
        SetLocalString(*score, player.score);
        SetLocalString(*scoreAdd, player.ratio);
    }
};

class UIActivityOrangeNode1 final : public ViewBase {
    Member<engine::Text> lbRank{*this, "lbRank"};
    Member<Node> ndDrop{*this, "ndDrop"}, selected{*this, "selected"};
    ViewPtr drop;

    void onCreate(CallArgs) override { drop = AddDropCell(*ndDrop); }

  public:
    void onUpdate(const LimitedHero::Tier& tier, int64_t own) {
        lbRank->SetText(std::to_string(tier.from) + (tier.to ? "-" + std::to_string(*tier.to) : "+"));
        ShowDropCell(*drop, tier.drop, {.named = false});
        selected->SetVisible(tier.Contains(own));
    }
};

struct Milestone : Scope {
    Member<Node> already{*this, "already"};
    Member<engine::Text> lbExp{*this, "lbExp"};
    // Each layout only has some of these.
    Maybe<Node> ndDrop{*this, "ndDrop"}, ndIcon{*this, "ndIcon"}, notRewarded{*this, "notRewarded"},
        notRewarded1{*this, "notRewarded1"}, notRewarded2{*this, "notRewarded2"};
    Maybe<Widget> lyIcon{*this, "lyIcon"};
    Maybe<engine::Text> lbReward{*this, "lbReward"}, lbTimes{*this, "lbTimes"},
        lbHeroName{*this, "lbHeroName"};
    Member<LoadingBar> pgExp{*this, "pgExp"};
    Member<Button> btGetHero{*this, "btGetHero"};
    ViewPtr drop;
};

// The ranking event for certain heroes. Players get a reward for each score that they reach, and a final
// reward for their score and rank.
class UIActivityOrange final : public ViewBase {
    Member<Node> openingPanel{*this, "openingPanel"}, overPanel{*this, "overPanel"}, tvRank{*this, "tvRank"},
        tvReward{*this, "tvReward"}, ndCurrentImage{*this, "ndCurrentImage"};
    Maybe<Widget> lyDetail{*this, "lyDetail"}, lyCurrent{*this, "lyCurrent"};
    Maybe<Node> lbCurrentName{*this, "lbCurrentName"};
    Member<engine::Text> lbStarttime{*this, "lbStarttime"}, lbEndtime{*this, "lbEndtime"},
        lbRank{*this, "lbRank"}, lbScore{*this, "lbScore"};
    Members<Milestone> lyHero{*this, "lyHero"};
    Members<Button> btHint{*this, "btHint"};
    Member<Button> btTarven{*this, "btTarven"};
    std::shared_ptr<ListView> rankList, tierList;
    std::optional<LimitedHero> event;
    std::vector<LimitedHero::RankingEntry> ranking;
    std::vector<LimitedHero::Tier> tiers;
    int64_t rankedScore = -1;  // -1: not in the ranking
    size_t shownHero = 0;
    bool follows = false;

    void onCreate(CallArgs) override {
        rankList =
            AddList(*tvRank, {.viewName = "activity.uiactivityorangenode",
                              .update = [this](UIActivityOrangeNode& cell, const script::Value&, int i) {
                                  cell.onUpdate(ranking[static_cast<size_t>(i)]);
                              }});
        tierList =
            AddList(*tvReward, {.viewName = "activity.uiactivityorangenode1",
                                .update = [this](UIActivityOrangeNode1& cell, const script::Value&, int i) {
                                    cell.onUpdate(tiers[static_cast<size_t>(i)], rankedScore);
                                }});
        for (Milestone& slot : lyHero) slot.drop = AddDropCell(*slot.ndDrop);
        SetHintString(btHint[1], GetDesc("排名越高，获得的结算奖励加成越多"), btHint[1]);
        SetHintString(btHint[2], GetDesc("结算奖励在活动结束时通过邮件发放"), btHint[2]);
        btTarven->OnClick([] { AppStatic->enterScene("tavern.uitavern"); });
        lbCurrentName->SetVisible(false);
        Refresh();
        ShowHeroes();
    }

    // Makes the server send the ranking as long as this screen is open.
    void SubscribeToRanking() {
        TellServer(request::DsLimitedHero_Req{.tmplId = event->id, .isOpen = true});
        OnCleanup([this] { TellServer(request::DsLimitedHero_Req{.tmplId = event->id, .isOpen = false}); });
    }

    void ShowHeroes() {
        constexpr double turn = 3;
        std::vector<double> heroes = LogicGlobalDef.List("Activity_LimitedHero_Show").Numbers();
        if (heroes.empty()) return;
        shownHero = static_cast<size_t>(base::RandomBetween(0, static_cast<int>(heroes.size()) - 1));
        auto show = [this, heroes] {
            auto id = static_cast<int64_t>(heroes[shownHero]);
            ShowHeroPortrait(*ndCurrentImage, Heroes().GetHeroTemplate(id));
            (lyDetail ? lyDetail : lyCurrent)->OnClick([id] {
                OpenFeature("tavern.uitavernexhibitiondetail",
                            script::Table::List({script::Table::New({{"idx", 1}, {"tmplId", id}})}), 1);
            });
        };
        show();
        if (heroes.size() > 1)
            SetFrequenceCall(*ndCurrentImage, turn, [this, show, count = heroes.size()] {
                shownHero = (shownHero + 1) % count;
                show();
                ndCurrentImage->SetOpacity(0);
                ndCurrentImage->Run(FadeIn(1));
            });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (auto current = LimitedHero::Current()) event = current;
        getResourceNode()->SetVisible(event.has_value());
        if (!event) return;
        if (!std::exchange(follows, true)) SubscribeToRanking();
        openingPanel->SetVisible(event->IsOpen());
        overPanel->SetVisible(!event->IsOpen());
        SetLocalString(*lbStarttime, LimitedHero::TimeText(event->from));
        SetLocalString(*lbEndtime, LimitedHero::TimeText(event->to));
        std::vector<LimitedHero::Reward> rewards = event->Rewards();
        size_t index = 0;
        for (Milestone& slot : lyHero) {
            slot.Root().SetVisible(index < rewards.size());
            if (index < rewards.size()) Show(slot, rewards[index++]);
        }
        ShowRanking();
    }

    void Show(Milestone& slot, const LimitedHero::Reward& reward) {
        int64_t score = std::min(LimitedHero::OwnScore(), reward.needed);
        ShowDropCell(*slot.drop, reward.drop, {.named = false});
        const std::string name = Drops().GetDropName(reward.drop);
        if (slot.ndIcon)
            SetDrop(reward.drop, {.icon = &*slot.ndIcon, .quality = &*slot.lyIcon, .click = &*slot.lyIcon});
        SetLocalString(*slot.lbReward, reward.needed, name);
        SetLocalString(*slot.lbTimes, reward.needed);
        SetLocalString(*slot.lbHeroName, name);
        SetLocalString(*slot.lbExp, score, reward.needed);
        slot.pgExp->SetPercent(100 * static_cast<float>(score) /
                               static_cast<float>(std::max<int64_t>(1, reward.needed)));
        slot.already->SetVisible(reward.taken);
        slot.btGetHero->SetVisible(reward.reached && !reward.taken);
        for (const Maybe<Node>* part : {&slot.notRewarded, &slot.notRewarded1, &slot.notRewarded2})
            (*part)->SetVisible(!reward.reached);
        slot.lbReward->SetVisible(!reward.reached);
        slot.btGetHero->OnClick([this, reward] {
            AskServer(*this, request::DsLimitedHero_Take{.reward = reward.id}, [drop = reward.drop] {
                FloatMsg("领取成功", true);
                OpenFeature("bag.uibagget", ToValue({drop}));
            });
        });
    }

    void ShowRanking() {
        ranking = event->Ranking();
        auto own = std::find_if(ranking.begin(), ranking.end(),
                                [](const auto& player) { return player.playerId == PlayerId(); });
        rankedScore = own == ranking.end() ? -1 : own->score;
        size_t listed = event->RankBonuses().size();
        bool isListed = own != ranking.end() && own->rank <= static_cast<int64_t>(listed);
        SetLocalString(*lbRank, isListed ? std::to_string(own->rank) : GetDesc(none));
        const auto score = LimitedHero::OwnRecord();
        SetLocalString(*lbScore, own != ranking.end() ? std::to_string(own->score)
                                 : score              ? std::to_string(score->times())
                                                      : GetDesc(none));
        if (ranking.size() > listed) ranking.resize(listed);
        rankList->UpdateData(ListRows(ranking.size()));
        tiers = event->Tiers();
        tierList->UpdateData(ListRows(tiers.size()));
    }
};

const ViewClass activityOrangeView{
    "liveness.uiactivityorange", {.layout = "ui/activity/activity_orange.csb"}, Make<UIActivityOrange>};
const ViewClass rankView{"activity.uiactivityorangenode",
                         {.layout = "ui/activity/activity_orange_node.csb"},
                         Make<UIActivityOrangeNode>};
const ViewClass tierView{"activity.uiactivityorangenode1",
                         {.layout = "ui/activity/activity_orange_node_1.csb"},
                         Make<UIActivityOrangeNode1>};

bool IsEventShown() {
    const auto event = LimitedHero::Current();
    return event && event->IsShown();
}
const ActivityPage activityOrangePage{"orange", {.shows = IsEventShown}};
const ViewDot activityOrangeDot{"liveness.uiactivityorange", LimitedHero::HasNewReward};

config::heroevent CurrentHeroEvent() {
    const auto given = OneRecord<record::dslimitedhero>();
    return given ? Config<config::heroevent>(given->tmplId()) : nullptr;
}
const ScriptModule orangeModule{"UIActivityOrange",
                                {{"isShowing", script::Method<&IsEventShown>},
                                 {"IsHaveDot", script::Method<&LimitedHero::HasNewReward>},
                                 {"GetLimitedHeroTmpl", script::Method<&CurrentHeroEvent>},
                                 {"GetHeroRewardTmpl", script::Method<&ConfigList<config::heroeventreward>>},
                                 {"GetRankBonusTmpl", script::Method<&ConfigList<config::heroeventrank>>}}};

}  // namespace
