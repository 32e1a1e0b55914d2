#include "app/views/ranking/uirankingmainpersonal.h"

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "engine/image.h"
#include "record/army.h"
#include "record/player.h"
#include "record/social.h"
#include "rules/social/rankmgr.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr Color otherName{255, 165, 0};

// A player in the ranking.
class UIRankingMainPersonalNode final : public ViewBase {
    Member<engine::Text> lbRank{*this, "lbRank"}, lbCountry{*this, "lbCountry"}, lbName{*this, "lbName"},
        lbLevel{*this, "lbLevel"}, lbFightPower{*this, "lbFightPower"};
    Member<Node> imgCountry{*this, "imgCountry"}, ndMedal{*this, "ndMedal"};

  public:
    void onUpdate(const record::rankLevel& row, int kind) {
        lbRank->SetText(std::to_string(row.rank()));
        constexpr int64_t medals = 3;
        const int64_t rank = row.rank();
        SetIcon(*ndMedal, rank <= medals ? "nation/rank" + std::to_string(rank) : "");
        lbCountry->SetText(GetDesc("国家：{1}", War().GetHomePlaceName(row.countryId())));
        SetIcon(*imgCountry, "nation/nationtips", {.async = false});
        for (const NodePtr& dot : imgCountry->Children()) dot->SetTint(CountryColor(row.countryId()));
        lbName->SetText(row.rankPlayerName());
        lbName->SetTextColor(row.rankPlayerId() == PlayerId() ? ownNameColor : otherName);
        lbLevel->SetVisible(kind == 1);
        lbFightPower->SetVisible(kind != 1);
        SetLocalString(*lbLevel, row.rankPlayerLevel());
        SetLocalString(*lbFightPower, row.fightPowerHistroy());
    }
};

int64_t HighestFightPower() {
    auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    int64_t sum = 0;
    for (const auto& team : AllRecords<record::team>()) sum += team->fightPowerHistroy();
    return std::max(sum, info ? info->teamFightPowerHistroy() : 0);
}

const ViewClass personal{"ranking.uirankingmainpersonal",
                         {.layout = "ui/ranking/ranking_main_personal.csb"},
                         Make<UIRankingMainPersonal>};
const ViewClass rankingMainPersonalNodeView{"ranking.uirankingmainpersonalnode",
                                            {.layout = "ui/ranking/ranking_main_personal_node.csb"},
                                            Make<UIRankingMainPersonalNode>};

}  // namespace

void UIRankingMainPersonal::onCreate(CallArgs) {
    list_ = AddList(*lyList, {.viewName = "ranking.uirankingmainpersonalnode",
                              .cellSize = {789, 68},
                              .update = [this](UIRankingMainPersonalNode& cell,
                                               const record::rankLevel& row) { cell.onUpdate(row, kind_); },
                              .touched = [this] { onUpdate(kind_); }});
    for (Node* label : {&*lbRank, &*lbLevel, &*lbFightPower}) label->SetVisible(false);
}

void UIRankingMainPersonal::onUpdate(int kind) {
    kind_ = kind;
    Refresh();
    list_->ScrollToStart();
}

void UIRankingMainPersonal::Refresh() {
    const auto [rows, own] = [this] {  // some records can arrive after the reply
        const KeepCurrent kept(*this, [this] { Refresh(); });
        return Rankings().GetRankLevelList(kind_);
    }();
    list_->UpdateData(ListRows(rows.begin(), rows.end()));
    lbRank->SetVisible(true);
    lbRank->SetText(own ? GetDesc("我的排名：{1}", own->rank()) : GetDesc("我的排名:未上榜"));
    lbLevel->SetVisible(kind_ == 1);
    lbFightPower->SetVisible(kind_ != 1);
    auto player = OneRecord<record::player>();
    SetLocalString(*lbLevel, player ? player->level() : 0);
    SetLocalString(*lbFightPower, HighestFightPower());
}
