#include "app/controls/keepcurrent.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/views/academy/skillentry.h"
#include "app/views/academy/uidevnode.h"
#include "app/views/academy/uiskillnode.h"
#include "app/views/base/features.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"

using namespace engine;

namespace {

// The academy's screen: lists the researched skills and the running researches. Research consumes heroes.
class AcademyScene final : public ViewBase {
    Member<Widget> btnClose{*this, "btnClose"};
    Member<Node> panelSkillTable{*this, "panelSkillTable"};
    Members<Node> nodeResearch{*this, "nodeResearch"};
    std::shared_ptr<ListView> skillTable;
    std::vector<std::shared_ptr<UIDevNode>> researches;

    void onCreate(CallArgs) override {
        initSkillTable();
        for (Node& place : nodeResearch) researches.push_back(AddResearchNode(place));
        btnClose->OnClick([] { ViewStack.openBottom(); });
        onUpdateSkillList();
        onUpdateResearchList();
    }

    void initSkillTable() {
        skillTable =
            AddGrid(*panelSkillTable,
                    {.viewName = "academy.uiskillnode",
                     .cellSize = {143, 165},
                     .update = [](UISkillNode& cell, const script::Value& skill) { cell.Update(skill); },
                     .touched =
                         [](const script::Value& skill, int, UISkillNode& cell) {
                             OpenHint(*cell.nodeIcon, HintSide::Auto, "hint.hintskill", skill, 1);
                         }});
    }

    void onUpdateSkillList() {
        const KeepCurrent kept(*this, [this] { onUpdateSkillList(); });
        ListRows skills;
        for (const auto& skill : Skills().GetAvailableHeroSkill())
            if (script::Value entry = MakeSkillEntry(skill); !entry.IsNil()) skills.push_back(entry);
        auto rank = [](const script::Value& skill) {
            return std::make_pair(skill["quality"].Int(), skill["tmplId"].Int());
        };
        std::sort(skills.begin(), skills.end(),
                  [&](const script::Value& a, const script::Value& b) { return rank(a) > rank(b); });
        skillTable->UpdateData(skills);
    }

    void onUpdateResearchList() {
        const KeepCurrent kept(*this, [this] { onUpdateResearchList(); });
        PtrsTo<record::skill> running = Skills().GetResearchHeroSkill();
        for (size_t i = 0; i < researches.size(); ++i) {
            researches[i]->Update(i < running.size() ? MakeSkillEntry(running[i]) : script::Value());
            researches[i]->SetBlinking(i == running.size());
        }
    }
};

const ViewClass academySceneView{
    "academy.academyscene", {.layout = "ui/skill/skill_list.csb", .autoLayout = true}, Make<AcademyScene>};

}  // namespace
