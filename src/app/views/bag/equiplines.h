// The parts of a layout that describe a piece of equipment: name, picture, attributes, set, extra attributes.
#pragma once
#include "config/names/equipment.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/records/records.h"

class EquipLines {
  public:
    explicit EquipLines(Scope& scope)
        : name_(scope, "lbName"),
          setName_(scope, "lbSympName"),
          icon_(scope, "ndIcon"),
          base_(scope, "lbBaseAttr"),
          extras_(scope, "lbExAttr"),
          set_(scope, "lbSympAttr") {}

    void ShowPiece(const config::equipment& tmpl, engine::Node& quality);
    // Lists the set's bonuses; those that need more than `worn` pieces are
    // grey. Returns false if there is no such set.
    bool ShowSetBonuses(int64_t set, std::optional<int> worn = {});
    bool ShowExtraAttributes(int64_t equipId);  // false when the piece has none
    // For equipment that the player doesn't own yet: only the number of its extra attributes is known.
    void ShowExtraAttributeCount(int64_t count);
    engine::Text& EquipSetLabel() const { return *setName_; }

  private:
    struct SetLine : Scope {
        Maybe<engine::Text> lbCount{*this, "lbCount"};  // without it the line itself shows the count
        Member<engine::RichText> lbValue{*this, "lbValue"};
    };
    Member<engine::Text> name_, setName_;
    Member<engine::Node> icon_;
    Members<engine::RichText> base_, extras_;
    Members<SetLine> set_;
    std::string extraTemplate_;  // the layout's text for an extra attribute and its maximum
};
