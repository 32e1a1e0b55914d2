// The lower part of a soldier type's screen: tabs with the skills that its stars unlock, and with the effects
// that it shares with other types.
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

    // `isOther`: another type than before. For the same type, the list keeps its scroll position unless a new
    // star has unlocked a skill.
    void Show(const script::Value& soldier, int star, bool isOther);
    void Show(int tab) { bar_.Select(tab); }
    void ShowUniteSkills();
    // The list of effects that the type shares with others. Null until its tab has been selected.
    const std::shared_ptr<ListView>& UniteTable() const { return uniteTable_; }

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

bool IsSoldierScreenOnTop();  // no popup covers it
