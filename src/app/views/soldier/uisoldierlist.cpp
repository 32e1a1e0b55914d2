#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/newsoldiers.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/uitinysoldier.h"
#include "record/army.h"
#include "rules/city/citywork.h"
#include "rules/tasks/strengthening.h"

using namespace engine;

namespace {

// The soldier types by race: those that the player owns and those that can still be unlocked.
class UISoldierList final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Maybe<Node> lySoldierList{*this, "lySoldierList"}, soldierListNode{*this, "soldierListNode"};
    Member<Node> lbNone{*this, "lbNone"};
    Member<Button> btClose{*this, "btClose"};
    Tab m_tab;
    std::shared_ptr<ListView> soldierTable;

    static int RaceOf(int tab) { return tab == 1 ? SoldierManager::AllRaces : tab - 1; }
    static bool HasUpgradableSoldiers(int tab) {
        return Soldiers().GetRaceHaveNewSoldiers(tab == 1 ? -1 : tab - 1) > 0;
    }

    void onCreate(CallArgs) override {
        ViewStack.pushView([] { AppStatic->enterScene("soldier.uisoldierlist"); });
        btClose->OnClick([] {
            ViewStack.openBottom();
            *openSoldierTab = 1;
        });
        Node& area =
            FindOrAddArea(lySoldierList, soldierListNode ? *soldierListNode : *getResourceNode(), {826, 385});
        soldierTable = AddList(
            area, {.viewName = "soldier.uitinysoldier",
                   .cellSize = getCustomCellSize(area, {165, 210}),
                   .update = [](UITinySoldier& card,
                                const script::Value& entry) { card.Show(entry, entry["new"].Int() == 1); },
                   .appearDelay = 1.0 / 6,
                   .spread = true,
                   .grid = true});
        for (int tab = 1; tab <= btTab.Count(); ++tab) {
            m_tab.AddTabButton(btTab[tab], [this](int chosen) { Choose(chosen); });
            if (Soldiers().HaveSoldierUnlockRare(RaceOf(tab))) ShowDot(btTab[tab], true);
        }
        onUpdateSelfTabPot();
        m_tab.Select(std::max(1, *openSoldierTab));
        const auto card = [this](int64_t type) {
            return FindRowPlace(soldierTable,
                                [type](const script::Value& row) { return row["tmplId"].Int() == type; });
        };
        RegisterGuidePlace(*this, "soldier", card);
        const auto idToImprove = [](Improvement::Way way) {
            return FindImprovementTarget(way, Guides().LackedCurrency());
        };
        RegisterGuidePlace(*this, "raisable", [=](int64_t) {
            const int64_t type = idToImprove(Improvement::RaiseType);
            return type ? card(type) : GuidePlace{};
        });
        // Leads to a type that can gain a star, preferably to the type `first`.
        RegisterGuidePlace(*this, "star", [card](int64_t first) {
            auto types = AllRecords<record::soldier>();
            std::ranges::stable_partition(types,
                                          [first](const auto& type) { return type->tmplId() == first; });
            const auto able =
                std::ranges::find_if(types, [](const auto& type) { return Soldiers().CanRaiseStar(type); });
            if (able != types.end()) return card((*able)->tmplId());
            for (const auto& type : types)  // otherwise leads to a type that only lacks a currency
                if (const GuidePlace lack = UnaffordablePlace(NextStarPrice(type));
                    IsStarAllowed(type->star() + 1) && lack.lacks && lack.lacks->type == DROP_TYPE::Currency)
                    return lack;
            return GuidePlace{};
        });
        const auto train = [card](int64_t type) {
            if (!IsTrainSlotFree()) return GuidePlace{};
            GuidePlace place = card(type);
            if (place.node) place.node = FindVisibleNode(*place.node, "btTrain");
            return place;
        };
        RegisterGuidePlace(*this, "train", train);
        RegisterGuidePlace(*this, "recruits", [=](int64_t) {
            const int64_t type = idToImprove(Improvement::Recruit);
            return type ? train(type) : GuidePlace{};
        });
    }

    void Choose(int tab) {
        *openSoldierTab = tab;
        onUpdateTableView();
        soldierTable->ScrollToStart();
    }

    void onUpdateTableView() {
        const KeepCurrent kept(*this, [this] { onUpdateTableView(); });
        soldierTable->UpdateData(RaceEntries(RaceOf(m_tab.GetIdx())));
        lbNone->SetVisible(soldierTable->Rows().size() == 0);
    }
    void onUpdateSelfTabPot() {
        for (int tab = 1; tab <= btTab.Count(); ++tab)
            if (HasUpgradableSoldiers(tab)) ShowDot(btTab[tab], true);
    }
    // The card of a type, for guides. Nil while the card isn't scrolled into view.
    script::Value getCellBySoldier(int64_t tmplId) {
        const ListRows& rows = soldierTable->Rows();
        for (size_t i = 0; i < rows.size(); ++i)
            if (rows[i]["tmplId"].Int() == tmplId) {
                NodePtr card = soldierTable->ViewAt(static_cast<int>(i));
                return card ? script::Value(card) : script::Value();
            }
        return {};
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"onUpdateTableView", script::Method<&UISoldierList::onUpdateTableView>},
             {"onUpdateSelfTabPot", script::Method<&UISoldierList::onUpdateSelfTabPot>},
             {"getCellBySoldier", script::Method<&UISoldierList::getCellBySoldier>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass soldierListView{"soldier.uisoldierlist",
                                {.layout = "ui/soldier/solider_list.csb", .autoLayout = true},
                                Make<UISoldierList>};

}  // namespace
