#include "app/views/soldier/skilltabs.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/uitinysoldierskill.h"
#include "app/views/soldier/uitinysoldierunite.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/army.h"

using namespace engine;
using script::Table;
using script::Value;

bool IsSoldierScreenOnTop() {
    const std::vector<NodePtr>& children = TheEngine().RunningScene()->Children();
    return !children.empty() && children.back()->Name() == "soldier.uisoldier";
}

SkillTabs::SkillTabs(Parts parts) : parts_(std::move(parts)) {
    skillTable_ = AddList(
        parts_.skills,
        {.viewName = "soldier.uitinysoldierskill",
         .sizeOf = [this](const Value& row,
                          int) { return UITinySoldierSkill::CaculateSize(soldier_, row.AsTable()); },
         .update = [this](Node& cell, const script::Table& row, int index) { ShowRow(cell, row, index); }});
    for (Button* button : parts_.buttons) bar_.AddTabButton(*button, [this](int tab) { Choose(tab); });
}

void SkillTabs::Choose(int tab) {
    parts_.skills.SetVisible(tab == 1);
    parts_.united.SetVisible(tab == 2);
    if (tab == 2 && !uniteTable_) {
        uniteTable_ =
            AddList(parts_.united,
                    {.viewName = "soldier.uitinysoldierunite",
                     .cellSize = {0, 90},
                     .update = [](UITinySoldierUnite& cell, const script::Table& row) { cell.Show(row); }});
        ShowUniteSkills();
    }
}

void SkillTabs::Show(const Value& soldier, int star, bool isOther) {
    soldier_ = soldier;
    star_ = star;
    if (isOther) BuildRows();
    ShowSkills();
    if (!bar_.GetIdx()) bar_.Select(1);
    ShowUniteSkills();
    if (isOther && uniteTable_) uniteTable_->ScrollToStart();
    auto type = IsOwned(soldier) ? Soldiers().GetSoldierDataByTmplId(soldier["tmplId"].Int()) : nullptr;
    for (size_t i = 0; i < parts_.buttons.size(); ++i)
        ShowDot(*parts_.buttons[i], i == 1 && type && Soldiers().CanSoldierUpgradeUniteSkill(type));
}

void SkillTabs::BuildRows() {
    std::map<int, Table> byStar;
    Table skills = TemplateOf(soldier_).skills();
    if (skills)
        for (const script::Entry& entry : skills.Entries()) {
            auto from = static_cast<int>(entry.key.Int(-1));
            if (Table skill = from >= 0 ? SkillAt(entry.value.AsTable(), star_) : nullptr)
                byStar[from] = skill;
        }
    ListRows rows;
    for (const auto& [from, skill] : byStar) rows.push_back(Table::New({{"star", from}, {"skInfo", skill}}));
    skillTable_->UpdateData(std::move(rows));
    skillTable_->ScrollToStart();
}

void SkillTabs::ShowSkills() {
    int opened = -1;
    const ListRows& rows = skillTable_->Rows();
    for (size_t i = 0; i < rows.size(); ++i) {
        Value drawn = rows[i]["drawnAt"];
        if (!drawn.IsNil() && drawn.Int() != star_ && rows[i]["star"].Int() == star_)
            opened = static_cast<int>(i);
    }
    skillTable_->Reload();
    if (opened >= 0) ScrollTo(opened);
}

void SkillTabs::ShowRow(Node& cell, const Table& row, int index) {
    auto& view = dynamic_cast<UITinySoldierSkill&>(cell);
    view.Show(soldier_, row, index + 1 == static_cast<int>(skillTable_->Rows().size()));
    bool hasOpened = row.Has("drawnAt") && row.Int("drawnAt") < star_ && row.Int("star") == star_;
    Table(row).Set("drawnAt", star_);
    if (!hasOpened) return;
    SetFrequenceCall(view, 0.1, [&view] {
        if (!IsSoldierScreenOnTop()) return;
        SetFrequenceCall(view, 0, nullptr);
        PlayTimePartical(view.Icon(), "particles/open_soldierskill.plist");
    });
}

// Scrolls only if the skill isn't fully visible.
void SkillTabs::ScrollTo(int index) {
    float top = 0;
    for (int i = 0; i < index; ++i)
        top +=
            UITinySoldierSkill::CaculateSize(soldier_, skillTable_->Rows()[static_cast<size_t>(i)].AsTable())
                .height;
    float height = UITinySoldierSkill::CaculateSize(
                       soldier_, skillTable_->Rows().at(static_cast<size_t>(index)).AsTable())
                       .height;
    float view = skillTable_->GetSize().height,
          from = skillTable_->InnerSize().height + skillTable_->Offset().y - view;
    if (top <= from || top + height >= from + view) skillTable_->ScrollToCell(index);
}

void SkillTabs::ShowUniteSkills() {
    if (!uniteTable_) return;
    ListRows rows;
    Table united = TemplateOf(soldier_).uniteSkills();
    for (int pos = 1; united && united.Sub(pos); ++pos) {
        auto raised =
            OneRecord<record::soldierUniteSkill>({.soldierId = soldier_["dataId"].Int(), .pos = pos});
        rows.push_back(Table::New({{"istmpl", soldier_["istmpl"]},
                                   {"conditions", united.Sub(pos)},
                                   {"id", config::soldierskill(united.Sub(pos).Sub(1)).skId()},
                                   {"level", raised && IsOwned(soldier_) ? raised->level() : 0},
                                   {"pos", pos},
                                   {"tmplId", soldier_["tmplId"]}}));
    }
    uniteTable_->UpdateData(std::move(rows));
}
