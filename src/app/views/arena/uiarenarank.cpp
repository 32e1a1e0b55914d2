#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/views/arena/scoregroup.h"
#include "app/views/arena/uiarenaplyranknode.h"
#include "app/views/arena/uiarenarewardnode.h"
#include "app/views/war/country/rewardslots.h"
#include "config/arena.h"
#include "engine/button.h"
#include "message/modes.h"
#include "record/modes.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

constexpr int64_t rankBits = (1 << 28) - 1;
constexpr int lastPaidRank = 32;
constexpr Size cell{680, 100};

// The score ranking, and the rewards for ranks and score groups.
class UIArenaRank final : public ViewBase {
    struct Band : Scope {
        Member<Text> rank{*this, "rank"};
        Members<RewardSlot> enterRwd{*this, "enterRwd"};
    };
    Members<Button> btTab{*this, "btTab"};
    Member<Button> btnClose{*this, "btnClose"};
    Member<Node> rankviewnode{*this, "rankviewnode"}, rankreward{*this, "rankreward"},
        rewardviewnode{*this, "rewardviewnode"}, rankllist{*this, "rankllist"},
        rewardlist{*this, "rewardlist"};
    Members<Band> rankrewardnode{*this, "rankrewardnode"};
    Member<Text> selfRank{*this, "selfRank"}, winScore{*this, "winScore"}, lastTime{*this, "lastTime"};
    std::shared_ptr<ListView> ranking, groups;
    std::optional<size_t> ownGroup;  // row to which the groups were scrolled last, from 1
    Tab tab;

    void onCreate(CallArgs) override {
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        ranking =
            AddGrid(*rankllist, {.viewName = "arena.uiarenaplyranknode",
                                 .cellSize = cell,
                                 .update = [](UIArenaPlyRankNode& view, const record::arenaplayerrank& row) {
                                     view.onUpdate(row);
                                 }});
        groups = AddGrid(*rewardlist, {.viewName = "arena.uiarenarewardnode",
                                       .cellSize = cell,
                                       .update = [](UIArenaRewardNode& view, const config::medalreward& row) {
                                           view.onUpdate(row);
                                       }});
        TellServer(request::Arena_Rank());
        for (Button& button : btTab)
            tab.AddTabButton(button, [this] {
                onUpdate();
                ranking->ScrollToStart();
            });
        tab.Select(1);
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const auto own = OneRecord<record::lsarenaplayer>();
        const int64_t bracket = own ? own->arenaTmplId() : 1;
        rankviewnode->SetVisible(tab.GetIdx() == 1);
        rankreward->SetVisible(tab.GetIdx() == 2);
        rewardviewnode->SetVisible(tab.GetIdx() == 3);
        SetTimeCountDown(*lastTime, {}, Arena().NextPayday());
        SetLocalString(*winScore, own ? own->score() : 0, own ? own->winTimes() : 0);
        if (tab.GetIdx() == 1) ShowRanking();
        if (tab.GetIdx() == 2) ShowRankRewards(Arena().getArenaRankRewwardTmpl(bracket).Rows());
        if (tab.GetIdx() == 3) ShowScoreGroupRewards(Arena().GetArenaScoreGroupRewardTmpl(bracket).Rows());
    }

    void ShowRanking() {
        ListRows rows;
        const int64_t listed = LogicGlobalDef.All().Int("Arena_ScoreRankAmount", lastPaidRank);
        for (int64_t rank = 1; rank <= listed; ++rank)
            if (const auto player = GetRecord<record::arenaplayerrank>(scoreRanking + rank))
                rows.emplace_back(player);
        ranking->UpdateData(std::move(rows));
        const auto own = OneRecord<record::arenaplayerrank>({.arenaPlayerId = PlayerId()});
        SetLocalString(*selfRank, own ? std::to_string(own->dataId() & rankBits) : GetDesc("未上榜"));
    }

    void ShowRankRewards(const std::vector<config::arenaplace>& rows) {
        for (int i = 1; i <= rankrewardnode.Count(); ++i) {
            const auto next = static_cast<size_t>(i);
            rankrewardnode[i].Root().SetVisible(next <= rows.size());
            if (next > rows.size()) continue;
            const config::arenaplace& row = rows[next - 1];
            const int64_t first = row.rank(),
                          last = next < rows.size() ? rows[next].rank() - 1 : lastPaidRank;
            SetLocalString(*rankrewardnode[i].rank,
                           std::to_string(first) + (last == first ? "" : "-" + std::to_string(last)));
            ShowRewards(rankrewardnode[i].enterRwd, ReadDrops(row.dropList()));
        }
    }

    // Highest group first. The list is scrolled so that the player's own group is the last visible row.
    void ShowScoreGroupRewards(std::vector<config::medalreward> rows) {
        std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row.grpId(); });
        size_t own = 0;
        for (size_t i = 0; i < rows.size(); ++i)
            if (IsOwnScoreGroup(rows[i].grpId())) own = i + 1;
        groups->UpdateData(ListRows(rows.begin(), rows.end()));
        if (std::exchange(ownGroup, own) == own) return;
        const float below = cell.height * static_cast<float>(groups->Rows().size() - own);
        groups->SetOffset({0, std::max(groups->MinimumOffset().y, -below)});
    }
};

const ViewClass arenaRankView{
    "arena.uiarenarank", {.layout = "ui/arena/arena_ranking.csb", .popup = true}, Make<UIArenaRank>};

}  // namespace
