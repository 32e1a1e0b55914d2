// A building's picture with its name and level, as a part of different layouts.
#pragma once
#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/city/citywork.h"

class BuildingPhoto {
  public:
    explicit BuildingPhoto(Scope& scope)
        : state(scope, "buildState"),
          canUpgrade(scope, "buildCanUpgrade"),
          barBg(scope, "upgradeBarBg"),
          icon_(scope, "buildIcon"),
          levelBg_(scope, "buildLevelBg"),
          name_(scope, "buildName"),
          level_(scope, "buildLevel") {}
    void Show(const BuildingState& building) const {
        SetIcon(*icon_, building.IconForLists(), {.async = false});
        name_->SetText(building.tmpl.name());
        levelBg_->SetVisible(building.level > 0);
        SetLocalString(*level_, building.level);
        for (engine::Node* part : {static_cast<engine::Node*>(&*state), &*canUpgrade, &*barBg})
            part->SetVisible(false);
    }

    Maybe<engine::Text> state;  // text for an unmet condition; Show hides this and the next two parts
    Maybe<engine::Node> canUpgrade, barBg;

  private:
    Member<engine::Node> icon_;
    Maybe<engine::Node> levelBg_;
    Maybe<engine::Text> name_, level_;
};
