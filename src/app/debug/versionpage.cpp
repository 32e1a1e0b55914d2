#include "app/debug/consolepages.h"
#include "app/debug/versioncheck.h"

using namespace engine;

namespace {

class VersionPage final : public Node {
  public:
    explicit VersionPage(Size size) : width(size.width), check(*this, [this] { Show(); }) {
        SetName("version page");
        status->SetAnchor({0, 0});
        status->SetPosition(20, 5);
        status->SetName("version status");
        AddChild(status);
        list = NewConsoleList({0, consoleStrip, size.width, size.height - 2 * consoleStrip},
                              {[this] { return static_cast<int>(check.Differences().size()); },
                               [this](int index) { return ConsoleLine{check.Differences()[index], {}}; },
                               [this](int index) {
                                   return NewWrappedLine(check.Differences()[index], width)->GetSize().height;
                               }});
        AddChild(list);
        Show();
    }

  private:
    void Show() {
        status->SetText(check.Status());
        if (std::exchange(shown, check.Differences().size()) != check.Differences().size()) list->Reload();
    }

    float width;
    std::shared_ptr<Text> status = NewWrappedLine("", 0);
    std::shared_ptr<TableView> list;
    size_t shown = 0;
    VersionCheck check;
};

}  // namespace

NodePtr NewVersionPage(Size size) { return New<VersionPage>(size); }
