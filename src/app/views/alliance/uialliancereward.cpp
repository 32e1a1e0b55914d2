#include "app/views/alliance/uialliancereward.h"

#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "engine/button.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/economy/costmgr.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

using namespace engine;

namespace {

constexpr int bandsOfPage = 3;
constexpr Color ordinary{194, 66, 52}, reached{39, 137, 46};

// A page of the rewards popup with up to three bands, which are ranges of ranks with the same reward. The
// best ranks are on the left.
class UIAllianceRewardNode final : public ViewBase {
    struct Band : Scope {
        Member<Node> imgGround{*this, "imgGround"};
        Member<Text> lbPlaces{*this, "lbPlaces"};
        Member<Button> btTake{*this, "btTake"};
        PlacesInOrder<Node> reward{*this, "reward"};
    };
    PlacesInOrder<Band> bands{*this, "bands"};
    std::vector<DevotionRankRange> shown;
    int64_t place = 0, members = 0;
    std::function<void()> close;

    void onCreate(CallArgs) override {
        for (Band& band : bands)
            band.btTake->OnClick(
                [this] { AskServer(*this, request::Guild_TakeDevoteChest(), [this] { close(); }); });
    }

  public:
    void onUpdate(std::vector<DevotionRankRange> page, int64_t highlighted, int64_t memberCap,
                  std::function<void()> closePopup) {
        shown = std::move(page);
        place = highlighted;
        members = memberCap;
        close = std::move(closePopup);
        Redraw();
    }

  private:
    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        const auto own = OwnMembership();
        const int64_t won = own ? own->chest() : 0, current = won > 0 ? won & 0xffff : place;
        for (int i = 1; i <= bands.Count(); ++i) {
            const DevotionRankRange* band =
                i <= static_cast<int>(shown.size()) ? &shown[static_cast<size_t>(i - 1)] : nullptr;
            const bool isCurrent = band && band->Contains(current);
            bands[i].imgGround->SetTint(isCurrent ? reached : ordinary);
            bands[i].lbPlaces->SetText(band ? RankRangeText(*band, members, false) : "");
            bands[i].btTake->SetVisible(isCurrent && won > 0);
            ShowRewards(bands[i], band ? band->drops : DropList());
        }
    }
    static void ShowRewards(Band& band, const DropList& drops) {
        for (int i = 1; i <= band.reward.Count(); ++i) {
            const Drop* drop =
                i <= static_cast<int>(drops.size()) ? &drops[static_cast<size_t>(i - 1)] : nullptr;
            const int64_t type = drop ? GetRootDropType(drop->type) : 0;
            const bool canShow = type == DROP_TYPE::Currency || type == DROP_TYPE::Item;
            band.reward[i].SetVisible(canShow);
            if (canShow)
                SetCost(band.reward[i], {drop->type, drop->param, drop->amount}, {.checksColour = false});
        }
    }
};

class UIAllianceReward final : public ViewBase {
    Member<Node> lyPages{*this, "lyPages"};
    Member<Button> btPrevious{*this, "btPrevious"}, btNext{*this, "btNext"};
    std::shared_ptr<ListView> pages;
    std::vector<DevotionRankRange> bands;  // the best places first
    int shown = 0;

    int PageCount() const { return (static_cast<int>(bands.size()) + bandsOfPage - 1) / bandsOfPage; }

    void onCreate(CallArgs args) override {  // reward bands, place to highlight, member limit
        const int64_t place = args[1].Int();
        for (const script::Table& row : args[0].ReadTable().Rows())
            bands.push_back({row.Int("rank"), row.Int("maxRank"), ReadDrops(row.Sub("dropList"))});
        std::ranges::sort(bands, {}, &DevotionRankRange::rank);
        pages = AddList(*lyPages, {.viewName = "alliance.uialliancerewardnode",
                                   .cellSize = lyPages->GetSize(),
                                   .update =
                                       [this, place, members = args[2].Int()](
                                           UIAllianceRewardNode& page, const script::Value&, int index) {
                                           auto first = bands.begin() + index * bandsOfPage;
                                           auto last = bands.end() - first > bandsOfPage ? first + bandsOfPage
                                                                                         : bands.end();
                                           page.onUpdate({first, last}, place, members,
                                                         [this] { CloseSecondaryView(*this); });
                                       },
                                   .horizontal = true});
        pages->SetScrollEnabled(false);
        pages->UpdateData(ListRows(static_cast<size_t>(PageCount()), 0));
        btPrevious->OnClick([this] { GoTo(shown - 1, true); });
        btNext->OnClick([this] { GoTo(shown + 1, true); });
        auto own = std::find_if(bands.begin(), bands.end(),
                                [place](const DevotionRankRange& band) { return band.Contains(place); });
        GoTo(own == bands.end() ? 0 : static_cast<int>(own - bands.begin()) / bandsOfPage, false);
    }

    void GoTo(int page, bool animated) {
        shown = std::clamp(page, 0, std::max(0, PageCount() - 1));
        pages->SetOffset({-static_cast<float>(shown) * lyPages->GetSize().width, 0}, animated);
        btPrevious->SetVisible(shown > 0);
        btNext->SetVisible(shown < PageCount() - 1);
    }
};

const ViewClass allianceRewardNodeView{
    "alliance.uialliancerewardnode", {.layout = "ui/alliance/reward_node.csb"}, Make<UIAllianceRewardNode>};
const ViewClass allianceRewardView{
    "alliance.uialliancereward", {.layout = "ui/alliance/reward.csb", .popup = true}, Make<UIAllianceReward>};

}  // namespace

std::string RankRangeText(const DevotionRankRange& band, int64_t members, bool hasEnd) {
    const int64_t last = band.maxRank ? band.maxRank : members;
    if (band.rank == last) return GetDesc("第{1}名", band.rank);
    if (!band.maxRank && !hasEnd) return GetDesc("第{1}名+", band.rank);
    return GetDesc("第{1}-{2}名", band.rank, last);
}

void OpenDevoteRewards(int64_t level, int64_t place) {
    OpenFeature("alliance.uialliancereward", script::ToScript(Alliances().GetDevoteRewardTmpl(level)).first,
                place, Alliances().GetMaxMember(level));
}
