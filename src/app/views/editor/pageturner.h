#pragma once
#include "app/views/editor/tabs.h"
#include "app/views/editor/viewconfig.h"

// Several pages for one record, with arrows at the bottom to change the page.
class PageTurner : public ViewBase {
  public:
    explicit PageTurner(std::vector<NamedPage> pages) : pages_(std::move(pages)) {}
    void ChangePage(int step);  // wraps around at both ends

  private:
    void onCreate(CallArgs) override;
    std::vector<NamedPage> pages_;
    int current_ = -1;
    PageSwitch switch_{*this};
    std::shared_ptr<engine::Text> name_;
};
