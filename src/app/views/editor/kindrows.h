#pragma once
#include "app/models/editor/kindcatalogue.h"
#include "app/views/editor/propertyrow.h"
#include "app/views/editor/propselect.h"

// The rows that select a kind, for example the kind of a skill's targets, and edit the parameters of this
// kind. Parameters of the previous kind stay in the record.
class KindRows {
  public:
    KindRows(engine::Node& page, const KindCatalogue& kinds, int changed)
        : page_(page), kinds_(kinds), changeTag_(changed), params_(page, changed) {}
    void Make(engine::Vec2 kindTop, engine::Vec2 paramsTop);
    void Show(const script::Table& object);  // `object` has the fields `type` and `params`

  private:
    engine::Node& page_;
    const KindCatalogue& kinds_;
    int changeTag_;
    PropertyColumn params_;
    std::shared_ptr<PropertySelect> kind_;
    engine::Vec2 paramsTop_;
    std::optional<int> curType_;
};
