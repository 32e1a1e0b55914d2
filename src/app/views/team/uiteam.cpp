#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/team/uiteampage.h"
#include "record/army.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

// The player's teams, one on each tab, and a tab for the teams that defend the wall.
class UITeam final : public ViewBase {
    static constexpr int wallTab = 5;
    Members<Button> btTab{*this, "btTab"};
    Member<Node> nodePage{*this, "nodePage"};
    Member<Button> btClose{*this, "btClose"};
    Tab m_tab;
    std::shared_ptr<UITeamPage> teamPage;
    ViewPtr wallPage;
    int64_t teams = 0;

    void onCreate(CallArgs) override {
        teams = City().GetMaxTeam();
        btClose->OnClick([] { ViewStack.openBottom(); });
        for (Button& button : btTab) m_tab.AddTabButton(button, [this](int tab) { return Choose(tab); });
        m_tab.Select(1);
        ShowDots();
        RegisterGuidePlace(*this, "vacant", [this](int64_t) {  // the first tab without a team
            for (int tab = 1; tab <= teams; ++tab)
                if (!OneRecord<record::team>({.pos = tab}))
                    return btTab[tab].IsBright() ? GuidePlace{btTab[tab].Self()} : GuidePlace{};
            return GuidePlace{};
        });
        // Leads to a team that could get a better hero or, if there is none, to a team whose soldiers can be
        // raised to the current level of their types.
        RegisterGuidePlace(*this, "foremost", [this](int64_t) {
            const int64_t led = FindImprovementTarget(Improvement::ReplaceHero);
            return GuidePlaceOfTab(led ? led : FindImprovementTarget(Improvement::RaiseStack));
        });
        RegisterGuidePlace(*this, "fillable", [this](int64_t) {
            return GuidePlaceOfTab(FindImprovementTarget(Improvement::FillTeam));
        });
        RegisterGuidePlace(*this, "revival", [this](int64_t) {
            const auto team = GetRecord<record::team>(FindImprovementTarget(Improvement::CallBack));
            if (!team) return GuidePlace{};
            const GuidePlace tab = GuidePlaceOfTab(team->dataId());
            return tab ? tab
                       : GuidePlace{FindVisibleNode(*this, WallPostOf(*team) ? "btnOpt_2" : "btSpeedUp")};
        });
    }

    GuidePlace GuidePlaceOfTab(int64_t teamId) const {  // empty if that tab is already open
        const auto team = GetRecord<record::team>(teamId);
        Button* tab = team ? &btTab[static_cast<int>(team->pos())] : nullptr;
        return tab && tab->IsBright() ? GuidePlace{tab->Self()} : GuidePlace{};
    }

    bool Choose(int tab) {
        if (tab != wallTab && tab > teams) {
            FloatMsg(GetDesc("需要校场{1}级才可解锁该部队", City().GetTeamBuildinglv(tab).value_or(0)),
                     false);
            return false;
        }
        if (tab == wallTab) {
            if (auto former = std::exchange(teamPage, nullptr)) former->RemoveFromParent();
            if (!wallPage) PutInto(*nodePage, wallPage = AppStatic->createView("team.uiwallpage"));
            return true;
        }
        if (ViewPtr former = std::exchange(wallPage, nullptr)) former->RemoveFromParent();
        if (teamPage)
            teamPage->SetTeamIndex(tab);
        else
            PutInto(*nodePage, teamPage = AppStatic->createViewAs<UITeamPage>("team.uiteampage", tab));
        return true;
    }

    void ShowDots() {
        const KeepCurrent kept(*this, [this] { ShowDots(); });
        for (int tab = 1; tab < wallTab; ++tab) {
            auto team = tab <= teams ? OneRecord<record::team>({.pos = tab}) : nullptr;
            ShowDot(btTab[tab], team && Teams().CanTeamAddSoldier(team));
        }
    }
};

const ViewClass teamView{"team.uiteam", {.layout = "ui/troops/troops.csb", .autoLayout = true}, Make<UITeam>};

}  // namespace
