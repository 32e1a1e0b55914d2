#include "app/views/editor/simulator/simskillcheck.h"

#include "app/models/editor/simulator.h"
#include "app/models/editor/simulator/balancecheck.h"
#include "app/models/editor/simulator/checkfights.h"
#include "app/models/editor/simulator/skillchecks.h"
#include "app/views/editor/simulator/buttonrow.h"
#include "app/views/editor/simulator/tmplcheckview.h"

namespace {

// Shows the pages one after the other: closing one opens the next.
void ShowPages(std::vector<ConfigPage> pages, size_t number = 0) {
    if (number == pages.size()) return;
    ConfigPage page = pages[number];
    TmplCheckView::Open(page.title, page.text,
                        [pages = std::move(pages), number] { ShowPages(pages, number + 1); });
}

// Returns a function that shows the standings of a tournament. Each page replaces the previous one.
ShowStandings MakeStandingsPage() {
    return [open = std::weak_ptr<TmplCheckView>()](const std::string& title, const std::string& text,
                                                   bool isFirst) mutable {
        if (auto former = open.lock(); former && !isFirst) former->RemoveFromParent();
        open = TmplCheckView::Open(title, text);
    };
}

}  // namespace

void AddSkillChecks(engine::Node& page, engine::Vec2 lowerLeft) {
    AddButtonRow(
        page, lowerLeft,
        {{"skillConfig", [] { ShowPages(SkillConfigPages(Simulator().settings.Text("m_sTestParam"))); }},
         {"士兵技能检查", [] { TmplCheckView::Open("士兵技能检查结果", CheckSoldierSkills()); }},
         {"配置技能检查", [] { TmplCheckView::Open("技能检查结果", CheckConfiguredSkills()); }},
         {"配置平衡性检查", [] { RunInFrames(CheckBalance(MakeStandingsPage())); }},
         {"测试平衡性战斗", [] { ShowTestBalanceFight(); }}});
}
