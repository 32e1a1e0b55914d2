#pragma once
#include "app/views/editor/tabs.h"
#include "app/views/editor/viewconfig.h"

// The small tabs of one kind of templates: its list and the pages of the selected record.
class TemplateTab : public ViewBase {
  public:
    explicit TemplateTab(std::vector<NamedPage> pages) : pages_(std::move(pages)) {}
    void SelTab(const std::string& name);

  private:
    void onCreate(CallArgs) override;
    std::vector<NamedPage> pages_;
    std::shared_ptr<TabRow> tabs_;
    PageSwitch switch_{*this};
};

// The whole page of one kind: its tabs on the right, and a button that saves and exports all its records.
class TemplateEditView : public ViewBase {
  public:
    TemplateEditView(const char* tab, float tabX, std::function<void()> save)
        : tab_(tab), tabX_(tabX), save_(std::move(save)) {}

  protected:
    void onCreate(CallArgs) override;

  private:
    const char* tab_;
    float tabX_;
    std::function<void()> save_;
};
