// A researched skill in the academy's list.
#pragma once
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"

class UISkillNode final : public ViewBase {
  public:
    void Update(const script::Value& skill);
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};

  private:
    Member<engine::Node> schoolNode{*this, "schoolNode"}, spriteQuality{*this, "spriteQuality"},
        nodeLabel{*this, "nodeLabel"};
    Member<engine::Text> labelName{*this, "labelName"};
    Maybe<engine::RichText> lbDesc{*this, "lbDesc"};
};
