#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/pressaction.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "rules/economy/tavernmgr.h"

using namespace engine;

namespace {

class UITavernExhibitionNode final : public ViewBase {
  public:
    void Update(const script::Value& entry) {
        heroRecommend->SetVisible(entry["recommend"].IsTrue());
        head->Update(
            script::Table::New({{"dataId", -1}, {"level", 1}, {"star", 0}, {"tmplId", entry["tmplId"]}}));
    }

  private:
    void onCreate(CallArgs) override {
        head = AddHeroHead(*nodeHero);
        AddPressFeedback(*head->heroLayout);
    }

    Member<Node> nodeHero{*this, "nodeHero"}, heroRecommend{*this, "heroRecommend"};
    std::shared_ptr<UIHeroHead> head;
};

// The heroes that can be recruited.
class UITavernExhibition final : public ViewBase {
    Member<Widget> btClose{*this, "btClose"};
    Maybe<Node> panelList{*this, "panelList"}, heroListNode{*this, "heroListNode"};

    void onCreate(CallArgs args) override {  // args: number of the exhibition
        const config::tavernpage pool = Tavern().GetExhibitionTmpl(args[0].Int());
        script::Table entries = script::Table::New();
        ListRows rows;
        for (int i = 1; i <= pool.Length(); ++i) {
            rows.emplace_back(
                script::Table::New({{"idx", i}, {"tmplId", pool[i]}, {"recommend", i <= pool.recommend()}}));
            entries.Set(i, rows.back());
        }
        ListOptions options{
            .viewName = "tavern.uitavernexhibitionnode",
            .cellSize = {160, 190},
            .update = [](UITavernExhibitionNode& cell, const script::Value& entry) { cell.Update(entry); },
            .touched = [entries](
                           const script::Value&,
                           int number) { OpenFeature("tavern.uitavernexhibitiondetail", entries, number); }};
        Node& area = panelList ? *panelList : *heroListNode;
        EnsureSize(area, {800, 400});
        AddGrid(area, std::move(options))->UpdateData(rows);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass tavernExhibitionNodeView{"tavern.uitavernexhibitionnode",
                                         {.layout = "ui/tavern/tavern_exhibition_node.csb"},
                                         Make<UITavernExhibitionNode>};
const ViewClass tavernExhibitionView{
    "tavern.uitavernexhibition",
    {.layout = "ui/tavern/tavern_exhibition.csb", .popup = true, .closesOutside = true},
    Make<UITavernExhibition>};

}  // namespace
