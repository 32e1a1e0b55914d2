#pragma once
#include "app/models/editor/templatelist.h"
#include "app/views/editor/kindrows.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

// The kind and the parameters of one part of the selected record, such as a skill's targets or prerequisite.
class ParamProperty : public ViewBase {
  public:
    ParamProperty(TemplateList& list, const char* part, const KindCatalogue& kinds)
        : list_(list), part_(part), rows_(*this, kinds, list.kind.dataChanged) {}

  private:
    void onCreate(CallArgs) override {
        using viewconfig::listHeight;
        AddBackground(*this, {0, 0, viewconfig::sideWidth, listHeight});
        rows_.Make({0, listHeight}, {15, listHeight - 2 * viewconfig::PropHeight});
        auto show = [this] {
            script::Table record = list_.Selected();
            rows_.Show(record ? record.Sub(part_) : record);
        };
        ListenEditor(*this, {list_.kind.selectionChanged, list_.kind.dataChanged}, show);
        show();
    }
    TemplateList& list_;
    const char* part_;
    KindRows rows_;
};
