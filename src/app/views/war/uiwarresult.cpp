#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedplaces.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/animationutil.h"
#include "app/views/war/battle/battlesides.h"
#include "app/views/war/battle/devotion.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/outcome.h"
#include "engine/button.h"
#include "record/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// What the player did in the battle, and the rewards for it.
class UIWarResultJoined final : public ViewBase {
    Member<engine::Text> lbSelfWin{*this, "lbSelfWin"}, lbDevoteRank{*this, "lbDevoteRank"};
    PlacesInOrder<RewardSlot> lyRwd{*this, "lyRwd"};

    void onCreate(CallArgs args) override {  // args: fights won, rank as a text, rewards
        SetLocalString(*lbSelfWin, args[0].Int());
        lbDevoteRank->SetVisible(!args[1].Text().empty());
        SetLocalString(*lbDevoteRank, args[1].Text());
        ShowRewards(lyRwd, ReadDrops(args[2].AsTable()));
        constexpr double afterEmblem = 0.7, step = 0.12;
        for (int i = 1; i <= lyRwd.Count(); ++i)
            if (lyRwd[i].Root().IsVisible()) PopIn(lyRwd[i].Root(), afterEmblem + i * step);
    }
};

class UIWarResultNotJoined final : public ViewBase {
    Member<engine::Text> lbDevoteRank{*this, "lbDevoteRank"};
    // args: whether the player's country holds the city
    void onCreate(CallArgs args) override { lbDevoteRank->SetVisible(args[0].IsTrue()); }
};

// The end of a battle at a city: the present owner, and what the player gets.
class UIWarResult final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"}, btDevoteRank{*this, "btDevoteRank"};
    Member<engine::Node> ndStatusView{*this, "ndStatusView"};
    Maybe<engine::Node> lbNext{*this, "lbNext"};
    CityOutcome outcome{*this};
    int64_t cityId = 0, battleId = 0, defCountryId = 0;

    // args: record of the battle, function of the close button, country that held the city before
    void onCreate(CallArgs args) override {
        const RecordPtr battle = RecordArgument(args, 0, {"warcitybattle", "warcitygatebattle"});
        cityId = battle->Int("cityId");
        battleId = battle->dataId();
        defCountryId = args[2].Int();
        const auto city = War().City(cityId);
        const auto joiner = War().Joiner();
        const int64_t holder = city ? city->countryId() : 0;
        const bool isOurs = joiner && joiner->countryId() == holder;
        outcome.ShowCity(cityId);
        // Battles at gates lack this field. Their result is only shown if the gate held.
        const Datum* attackers = battle->Find("attackCountry");
        const bool hasAttacked = attackers && std::ranges::count(AttackersOf(attackers->AsInt()), holder) > 0;
        outcome.Show(isOurs, !isOurs ? "战斗结束" : hasAttacked ? "夺下城池" : "守住城池");

        const BattleDevotion own = BattleDevotion::Of(battleId);
        if (own.joined) *Combats().wasBeaten = !isOurs;
        const bool isRanked = own.joined && isOurs && War().IsWarBigCity(cityId);
        lbNext->SetVisible(own.joined && !isOurs);
        btDevoteRank->SetVisible(isRanked);
        if (!isRanked) CenterVisibleNodes({&*btClose}, btClose->Parent()->GetSize().width / 2);
        btDevoteRank->OnClick([this] { OpenBattleRanking(battleId, cityId, defCountryId); });
        PutInto(*ndStatusView, own.joined ? MakeOwnResult(own, isRanked)
                                          : AppStatic->createView("war.uiwarresultnotjoined", isOurs));
        btClose->OnClick([close = args[1].AsFunction()] { close(); });
    }

    ViewPtr MakeOwnResult(const BattleDevotion& own, bool isRanked) {
        const auto joined =
            OneRecord<record::warcitybattlejoiner>({.cityId = cityId, .joinPlayerId = PlayerId()});
        const auto devotion =
            OneRecord<record::battledevote>({.battleId = battleId, .warPlayerId = PlayerId()});
        DropList drops;
        for (const auto& drop : AllRecords<record::wartempdrop>({.battledevoteId = devotion->dataId()}))
            drops.emplace_back(drop->droptype(), drop->dropparam(), drop->dropamount());
        std::string place;
        if (isRanked) {
            place = own.rank > 0 ? GetDesc("第{1}", own.rank) : own.RankText();
            const script::Table tiers =
                IsCapitalBattle(cityId, defCountryId) ? SeasonRewardTiers() : BattleRewardTiers(cityId);
            drops = DropManager::MergeDropAry({drops, TierDrops(tiers, own.rank)});
        }
        return AppStatic->createView("war.uiwarresultjoined", joined ? joined->winTimes() : 0, place,
                                     ToValue(drops));
    }
};

const ViewClass warResultView{"war.uiwarresult",
                              {.layout = "ui/campaign_battle/campaign_result.csb", .popup = true},
                              Make<UIWarResult>},
    own{"war.uiwarresultjoined",
        {.layout = "ui/campaign_battle/campaign_result_join.csb"},
        Make<UIWarResultJoined>},
    others{"war.uiwarresultnotjoined",
           {.layout = "ui/campaign_battle/campaign_result_notjoin.csb"},
           Make<UIWarResultNotJoined>};

}  // namespace
