// The lower part of a soldier type's screen: the skills that its stars open, and those it shares with other
// types.
#pragma once
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"

class SkillTabs {
  public:
    struct Parts {
        engine::Node &skills, &united;
        std::vector<engine::Button*> buttons;
    };
    explicit SkillTabs(Parts parts);

    // Another type, or the same one again: then the list keeps its place, but for a skill that a new star has
    // opened.
    void Show(const script::Value& soldier, int star, bool isOther);
    void Show(int tab) { bar_.Select(tab); }
    void ShowUnited();
    const std::shared_ptr<ListView>& UniteTable() const {
        return uniteTable_;
    }  // null before its tab was chosen

  private:
    void Choose(int tab);
    void BuildRows();
    void ShowSkills();
    void ShowRow(engine::Node& cell, const script::Table& row, int index);
    void ScrollTo(int index);

    Parts parts_;
    script::Value soldier_;
    int star_ = 0;
    Tab bar_;
    std::shared_ptr<ListView> skillTable_, uniteTable_;
};

bool IsSoldierScreenOnTop();  // no popup lies over it
