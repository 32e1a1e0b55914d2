#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/tableviewutil.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/hero/uiherohead.h"
#include "base/log.h"
#include "config/fights.h"
#include "config/heroes.h"
#include "config/lands.h"
#include "engine/button.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/world/brushmgr.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

constexpr int inRow = 6;  // rewards per row

int CountDropRows(const config::towerstage& stage) { return (stage.dropList().Length() + inRow - 1) / inRow; }

// The hero who leads a stage's last team.
config::hero LeaderOf(const config::towerstage& stage) {
    const config::guards guards = CombatTeams().GetMonsterTemplate(stage.monsterId());
    int64_t team = 0;
    for (const char* field : {"team1", "team2", "team3"})
        if (guards.Int(field) > 0) team = guards.Int(field);
    const config::guardteam tmpl = team ? CombatTeams().GetTeamTemplate(team) : nullptr;
    return tmpl ? Heroes().GetHeroTemplate(tmpl.hero().tmplId()) : nullptr;
}

class UIBrushDropNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, itemQuality{*this, "itemQuality"};
    Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};

  public:
    void onUpdate(const Drop& drop) {
        SetDrop(drop, {.icon = &*ndIcon,
                       .amount = &*lbAmt,
                       .name = &*lbName,
                       .quality = &*itemQuality,
                       .keepsAmount = true});
    }
};

class UIBrushNode final : public ViewBase {
    Member<Node> lyGray{*this, "lyGray"}, heroIcon{*this, "heroIcon"}, heroQuality{*this, "heroQuality"},
        lyBrush{*this, "lyBrush"}, lyBrushDrop{*this, "lyBrushDrop"}, noStyle{*this, "noStyle"},
        showStyle{*this, "showStyle"}, hideStyle{*this, "hideStyle"};
    Maybe<Node> lbDrop{*this, "lbDrop"}, line{*this, "line"};  // above the rewards
    Members<Node> ndDropPos{*this, "ndDropPos"};  // places of the first two rewards
    Member<Text> brushName{*this, "brushName"}, brushLevel{*this, "brushLevel"};
    std::vector<std::shared_ptr<UIBrushDropNode>> rewards;  // created once; surplus ones are hidden
    // Height with one row of rewards, and distance from one reward to the next.
    float dropHeight = 0, step = 0;
    // Nodes above the rewards, with their distance from the area's upper edge.
    std::vector<std::pair<Node*, float>> headings;

    void onCreate(CallArgs) override {
        dropHeight = lyBrushDrop->GetSize().height;
        folded = lyBrush->GetSize().height - dropHeight;
        step = OffsetBetween(ndDropPos[1], ndDropPos[2]).x;
        for (Node* heading : {&*lbDrop, &*line})
            if (heading->Parent() == &*lyBrushDrop)
                headings.emplace_back(heading, dropHeight - heading->Position().y);
    }

    void ShowRewards(const DropList& drops, float top) {
        while (rewards.size() < drops.size())
            lyBrushDrop->AddChild(rewards.emplace_back(
                AppStatic->createViewAs<UIBrushDropNode>("worldmap.ui.uibrushdropnode")));
        for (size_t i = 0; i < rewards.size(); ++i) {
            rewards[i]->SetVisible(i < drops.size());
            if (i >= drops.size()) continue;
            rewards[i]->onUpdate(drops[i]);
            const Vec2 first = ndDropPos[1].Position() - Vec2{0, dropHeight};
            rewards[i]->SetScale(ndDropPos[1].ScaleX());
            rewards[i]->SetPosition(first + Vec2{step * static_cast<float>(i % inRow),
                                                 top - step * static_cast<float>(i / inRow)});
        }
        for (const auto& [heading, below] : headings)
            heading->SetPosition(heading->Position().x, top - below);
    }

  public:
    float folded = 0;
    float UnfoldedHeight(const script::Table& stage) const {
        return folded + dropHeight + step * static_cast<float>(std::max(1, CountDropRows(stage)) - 1);
    }
    Member<Button> btBrush{*this, "btBrush"};

    void onUpdate(const config::towerstage& stage, bool isOpen, bool isUnfolded, float height) {
        const config::hero hero = LeaderOf(stage);
        if (hero) {
            if (isOpen)
                ShowHeroPortrait(*heroIcon, hero);
            else
                SetIcon(*heroIcon, "head/" + hero.icon());
            SetQuality(*heroQuality, hero.quality());
        }
        brushName->SetText(stage.enemyDesc());
        SetLocalString(*brushLevel, stage.level());
        noStyle->SetVisible(!isOpen);
        hideStyle->SetVisible(isOpen && isUnfolded);
        showStyle->SetVisible(isOpen && !isUnfolded);
        // The rewards are also visible while the row folds.
        lyBrushDrop->SetVisible(isOpen && (isUnfolded || height > folded));
        GrayNode(*lyGray, !isOpen);
        lyBrush->SetSize({lyBrush->GetSize().width, height});
        lyBrushDrop->SetSize({lyBrushDrop->GetSize().width, height - folded});
        ShowRewards(ReadDrops(stage.dropList()), height - folded);
    }
};

// The stages of a tower. Passed stages and the next one show their rewards.
class UIBrush final : public ViewBase {
    Member<Node> lyBrushList{*this, "lyBrushList"};
    Member<Button> btClose{*this, "btClose"};
    std::shared_ptr<ListView> list;
    int64_t id = 0, passed = 0;
    float folded = 0;  // height of a row without rewards
    std::vector<float> unfolded;  // heights of unfolded rows
    std::set<int> open;           // unfolded rows
    std::map<int, float> moving;  // current heights of the rows that are folding or unfolding

    void onCreate(CallArgs args) override {  // args: building id
        id = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        const auto ladder = GetManager<BrushMgr>().GetBrushTmpl(building.param());
        if (building && !ladder) printMismatch("can't find brush template %d", building.param());
        if (!ladder) return CloseSecondaryView(*this);
        const auto record = OneRecord<record::brush>({.buildId = id});
        passed = record ? record->passLv() : 0;
        auto stages = ladder.Rows();
        std::ranges::stable_sort(stages, {}, [](const auto& stage) { return stage.id(); });
        const auto pattern = AppStatic->createViewAs<UIBrushNode>("worldmap.ui.uibrushnode");
        folded = pattern->folded;
        for (const config::towerstage& stage : stages) unfolded.push_back(pattern->UnfoldedHeight(stage));
        open.insert(static_cast<int>(passed) - 1);

        list =
            AddList(*lyBrushList,
                    {.viewName = "worldmap.ui.uibrushnode",
                     .sizeOf = [this](const script::Value&, int index) { return Size{0, HeightOf(index)}; },
                     .update = [this](UIBrushNode& cell, const config::towerstage& stage,
                                      int index) { Show(cell, stage, index); },
                     .touched =
                         [this](const script::Value&, int number) {
                             const int index = number - 1;
                             if (!IsOpen(index)) return;
                             moving.try_emplace(index, HeightOf(index));
                             if (!open.erase(index)) open.insert(index);
                         }});
        list->UpdateData(ListRows(stages.begin(), stages.end()));
        const auto below = std::max<int64_t>(0, std::ssize(stages) - passed - 1);
        list->SetOffset({0, -folded * static_cast<float>(below)});  // shows the next stage at the lower edge
        SetUpdate([this](double elapsed) {
            if (!moving.empty()) AnimateFolding(elapsed);
        });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    bool IsOpen(int index) const { return index <= passed; }
    float TargetHeight(int index) const {
        return IsOpen(index) && open.contains(index) ? unfolded.at(static_cast<size_t>(index)) : folded;
    }
    float HeightOf(int index) const {
        const auto now = moving.find(index);
        return now == moving.end() ? TargetHeight(index) : now->second;
    }

    void AnimateFolding(double elapsed) {
        constexpr float speed = 500;
        for (auto& [index, height] : moving) {
            const float step = speed * static_cast<float>(elapsed);
            height += std::clamp(TargetHeight(index) - height, -step, step);
        }
        std::erase_if(moving, [this](const auto& row) { return row.second == TargetHeight(row.first); });
        list->UpdateData(ListRows(list->Rows()));
    }

    void Show(UIBrushNode& row, const config::towerstage& stage, int index) {
        row.onUpdate(stage, IsOpen(index), open.contains(index), HeightOf(index));
        row.btBrush->OnClick([this, stageId = stage.id()] {
            Combats().DoStartCombat(id, request::Building_BrushCombat{.buildId = id, .stage = stageId},
                                    WeakCallback([this](bool agreed) {
                                        if (agreed) CloseSecondaryView(*this);
                                    }));
        });
    }
};

const ViewClass brushView{
    "worldmap.ui.uibrush", {.layout = "ui/worldmap/map_brush.csb", .popup = true}, Make<UIBrush>};
const ViewClass brushNodeView{
    "worldmap.ui.uibrushnode", {.layout = "ui/worldmap/map_brushnode.csb"}, Make<UIBrushNode>};
const ViewClass brushDropNodeView{
    "worldmap.ui.uibrushdropnode", {.layout = "ui/worldmap/map_brushnode_node.csb"}, Make<UIBrushDropNode>};

}  // namespace
