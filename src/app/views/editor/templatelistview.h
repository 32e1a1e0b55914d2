// The pages that all kinds of templates share. Each kind passes its list and its other pages.
#pragma once
#include "app/controls/tableviewutil.h"
#include "app/models/editor/templatelist.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

// A row for each record with its number, which can be edited, its name and a delete button.
// A tap selects the record.
class TemplateListView : public ViewBase {
  public:
    explicit TemplateListView(TemplateList& list) : list_(list) {}

  private:
    void onCreate(CallArgs) override;
    void Fill();
    void ScrollTo(const script::Table& record);
    TemplateList& list_;
    std::shared_ptr<ListView> tableView;
    std::string search_;
};
