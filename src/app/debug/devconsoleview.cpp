#include "app/debug/consolepages.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/panel.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

constexpr Color chosenTab{255, 255, 255}, otherTab{187, 187, 187}, background{153, 153, 153, 187};
constexpr float tabSpacing = 50;

// Three tabs: the printed lines, the record store, and files that differ from the server's.
class DevConsoleView final : public ViewBase {
    struct Tab {
        std::shared_ptr<Widget> button;
        NodePtr (*open)(Size size);
    };
    std::vector<Tab> tabs;
    NodePtr page;
    Size size = TheEngine().VisibleSize();

    void onCreate(CallArgs) override {
        printInfo("debugView open w/h %d/%d", size.width, size.height);
        auto back = New<Panel>();
        back->SetBackColor(background);
        back->SetAnchor({0, 0});
        back->SetSize(size);
        AddChild(back);
        AddTab("console", NewLogPage);
        AddTab("data", NewDataPage);
        AddTab("version", NewVersionPage);
        Choose(0);
        OnCleanup([] { printInfo("debugView close"); });
    }

    void AddTab(const std::string& title, NodePtr (*open)(Size)) {
        float left = 20;
        if (!tabs.empty())
            left = tabs.back().button->Position().x + tabs.back().button->GetSize().width + tabSpacing;
        auto button = NewConsoleButton(title, {left, size.height - consoleStrip + 10},
                                       [this, index = tabs.size()] { Choose(index); });
        AddChild(button, 1);
        tabs.push_back({button, open});
    }

    void Choose(size_t chosen) {
        for (size_t i = 0; i < tabs.size(); ++i) {
            tabs[i].button->SetEnabled(i != chosen);
            tabs[i].button->SetTint(i == chosen ? chosenTab : otherTab);
        }
        if (page) page->RemoveFromParent();
        page = tabs[chosen].open(size);
        AddChild(page);
    }
};

const ViewClass devConsoleView{"debug.devconsoleview", {}, Make<DevConsoleView>};

}  // namespace
