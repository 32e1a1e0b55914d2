#pragma once
#include "packages/mvc/viewbase.h"

// A row of tabs, from left to right. The selected tab is lighter.
class TabRow : public engine::Node {
  public:
    TabRow(engine::Size tab, int fontSize = 20) : tab_(tab), fontSize_(fontSize) { SetAnchor({0, 0}); }
    void Add(const std::string& name, std::function<void(const std::string& name)> chosen);
    void MarkSelected(const std::string& name);

  private:
    engine::Size tab_;
    int fontSize_;
    struct Tab {
        std::string name;
        std::shared_ptr<engine::Node> ground;
    };
    std::vector<Tab> tabs_;
};

struct NamedPage {
    std::string name, view;
};

// Shows one page at a time. Show always creates the page again, even if it is already open.
class PageSwitch {
  public:
    explicit PageSwitch(engine::Node& parent) : parent_(parent) {}
    ViewPtr Show(const std::string& viewName, engine::Vec2 place = {});

  private:
    engine::Node& parent_;
    ViewPtr page_;
};
