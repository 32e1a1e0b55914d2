#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/campaignmap/holyactivitymgr.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/eventstart.h"
#include "config/season.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

constexpr Color ownTier{255, 255, 0}, otherTier{70, 224, 228};  // fixed, not from the palette

struct UIWarholyActivityNode final : ViewBase {
    Member<engine::Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbScore{*this, "lbScore"};
};

// One line of the ranking. The player's own line may come after the last rank, as "50+".
struct RankedLord final : script::Object {
    RankedLord(std::string name, int64_t score, std::string rank)
        : name(std::move(name)), score(score), rank(std::move(rank)) {}
    const std::string name;
    const int64_t score;
    const std::string rank;
};

// The event in which holy cities appear on the war map. The players who fight there are ranked.
class UIWarholyActivity final : public ViewBase {
    Member<Node> lyInfo{*this, "lyInfo"}, lyRanking{*this, "lyRanking"}, lyList{*this, "lyList"},
        lbToRanking{*this, "lbToRanking"}, lbToRules{*this, "lbToRules"};
    PlacesInOrder<RewardTier> lyTier{*this, "lyTier"};
    Members<engine::Text> lbTitle{*this, "lbTitle"};
    Member<engine::Text> lbNextStart{*this, "lbNextStart"}, lbGroups{*this, "lbGroups"};
    Member<Button> btMinimap{*this, "btMinimap"}, btPage{*this, "btPage"};
    std::shared_ptr<ListView> list;
    ViewPtr minimap;
    bool showsRanking = false;
    static constexpr float rowHeight = 41;

    void onCreate(CallArgs) override {
        list = AddList(*lyList, {.viewName = "war.warholyactivity.uiwarholyactivitynode",
                                 .cellSize = {0, rowHeight},
                                 .update = [](UIWarholyActivityNode& cell, const script::Value& row) {
                                     auto& view = cell;
                                     const auto& place = row.GetOrThrow<RankedLord>();
                                     view.lbRank->SetText(place.rank);
                                     view.lbName->SetText(place.name);
                                     view.lbScore->SetText(std::to_string(place.score));
                                 }});
        btMinimap->OnClick([this] { ToggleMinimap(); });
        btPage->OnClick([this] {
            showsRanking = !showsRanking;
            Refresh();
        });
        OnCleanup([this] { CloseMinimap(); });
        StackTexts(*getResourceNode(), 10);
        ListenPlayerDataChange(*this, {"holyActivity", "holycity"}, [this] { Refresh(); });
        Refresh();
        ShowRewards();
    }

    static bool IsRunning() { return HolyCity() != nullptr; }

    void Refresh() {
        const bool running = IsRunning(), ranking = running && showsRanking;
        btMinimap->SetVisible(running);
        btPage->SetVisible(running);
        lbNextStart->SetVisible(!running);
        lyInfo->SetVisible(!ranking);
        lyRanking->SetVisible(ranking);
        lbToRanking->SetVisible(!ranking);
        lbToRules->SetVisible(ranking);
        if (!running)
            return CountDownToEvent(*lbNextStart, WAR_ACTIVITY_TYPE::TypeDef_Holy, [this] { Refresh(); });
        ShowRanking();
        HolyCities().ReqCurrentRank(WeakCallback([this](const auto&) {
            ShowRanking();
            ShowRewards();  // the player's own rank may have changed
        }));
    }

    void ShowRewards() {
        const auto rewards = HolyCities().GetRewardList();
        if (!rewards) return;
        const HolyActiviryMgr::Place own = HolyCities().GetPlayerRank();
        for (int i = 1; i <= std::min(lyTier.Count(), static_cast<int>(rewards->tiers.size())); ++i) {
            const HolyActiviryMgr::Tier& tier = rewards->tiers[static_cast<size_t>(i) - 1];
            const bool isLast = i == std::ssize(rewards->tiers);
            const std::string first = std::to_string(tier.from), last = std::to_string(tier.to);
            lyTier[i].lbRange->SetText(isLast                 ? first + "+"
                                       : tier.from == tier.to ? first
                                                              : first + "-" + last);
            lyTier[i].Root().SetTint(IsInTier(tier, own) ? ownTier : otherTier);
            DropList shown;  // the first reward of each group
            for (const config::holyreward& row : tier.rows) shown.push_back(Drop(row.dropList().Sub(1)));
            ::ShowRewards(lyTier[i].drop, shown);
        }
        std::vector<script::Value> groups;
        for (const std::string& group : rewards->groups) groups.emplace_back(GetDesc(group));
        SetLocalText(*lbGroups, groups);
        for (int i = 1; i <= std::min<int>(lbTitle.Count(), std::ssize(groups)); ++i)
            SetLocalString(lbTitle[i], groups[static_cast<size_t>(i) - 1]);
    }
    static bool IsInTier(const HolyActiviryMgr::Tier& tier, const HolyActiviryMgr::Place& own) {
        return own.isBehind ? tier.from == own.rank : tier.from <= own.rank && own.rank <= tier.to;
    }

    // The player's own line is added at the end if the server's list doesn't contain it.
    void ShowRanking() {
        ListRows rows;
        int own = -1;
        for (const auto& ranked : HolyCities().GetRankList()) {
            if (ranked.playerId == PlayerId()) own = static_cast<int>(rows.size());
            rows.push_back(
                std::make_shared<RankedLord>(ranked.name, ranked.score, std::to_string(ranked.rank)));
        }
        const auto score = OneRecord<record::holyActivity>({.warPlayerId = PlayerId()});
        const auto rewards = HolyCities().GetRewardList();
        if (own < 0 && rewards && score && score->score() != 0) {
            own = static_cast<int>(rows.size());
            rows.push_back(std::make_shared<RankedLord>(score->warPlayerName(), score->score(),
                                                        std::to_string(rewards->LastTierRank()) + "+"));
        }
        list->UpdateData(std::move(rows));
        list->ScrollToStart();
        if (own >= 0) {  // scrolls so that this row is the lowest visible one
            const float hidden =
                std::max(0.f, rowHeight * static_cast<float>(own + 1) - list->GetSize().height);
            list->SetOffset({0, list->MinimumOffset().y + hidden});
        }
    }

    // Shows the map above the popup, in the middle of the screen. The map's own close button removes it as
    // well.
    void ToggleMinimap() {
        if (minimap) return CloseMinimap();
        const ViewPtr scene = FindSceneView("campaignmap.mapscene");
        minimap =
            AppStatic->createView("war.uiwarminimap", scene ? scene->ScriptGet("mapView") : script::Value(),
                                  WeakCallback([this] { CloseMinimap(); }));
        const Size screen = TheEngine().VisibleSize();
        minimap->SetPosition(Parent()->ToLocal({screen.width / 2, screen.height / 2}));
        Parent()->AddChild(minimap, 100);
    }
    void CloseMinimap() {
        if (const ViewPtr closed = std::exchange(minimap, nullptr)) closed->RemoveFromParent();
    }
};

const ViewClass warholyActivityView{"war.warholyactivity.uiwarholyactivity",
                                    {.layout = "ui/war/holy_activity.csb", .popup = true},
                                    Make<UIWarholyActivity>};
const ViewClass warholyActivityNodeView{"war.warholyactivity.uiwarholyactivitynode",
                                        {.layout = "ui/war/holy_activity_node.csb"},
                                        Make<UIWarholyActivityNode>};

}  // namespace
