#include "app/controls/listening.h"
#include "app/debug/consolepages.h"
#include "app/debug/devprint.h"

using namespace engine;

namespace {

// The printed lines in their colours.
class LogPage final : public Node {
  public:
    explicit LogPage(Size size) : width(size.width) {
        SetName("console page");
        list = NewConsoleList({0, consoleStrip, size.width, size.height - 2 * consoleStrip},
                              {[this] { return static_cast<int>(heights.size()); },
                               [](int index) {
                                   auto line = DevPrint.GetPrintLine(index + 1).value_or(PrintRing::Line());
                                   return ConsoleLine{line.log, line.color.value_or(Color())};
                               },
                               [this](int index) { return heights[index]; }});
        AddChild(list);
        AddChild(NewConsoleButton("search error", {20, 10}, [this] { ScrollToNextError(); }));
        Refresh();
        SetFrequenceCall(*this, 0.3, [this] { Refresh(); });
    }

  private:
    void Refresh() {
        if (std::exchange(shown, DevPrint.CountPrinted()) == DevPrint.CountPrinted()) return;
        heights.clear();
        for (int number = 1, count = DevPrint.GetPrintAmount(); number <= count; ++number) {
            auto line = DevPrint.GetPrintLine(number).value_or(PrintRing::Line());
            if (line.height == 0)
                DevPrint.SetHeight(number, line.height = NewWrappedLine(line.log, width)->GetSize().height);
            heights.push_back(line.height);
        }
        list->Reload();
    }

    // Scrolls to the next coloured line below the top of the list, or to the first one if there is none.
    void ScrollToNextError() {
        float scrolled = list->Offset().y - list->MinimumOffset().y, top = 0;
        // Near the end of the list, a found line can't be scrolled to the top. The search then continues
        // after that line.
        int after = scrolled == foundAt ? found : -1, first = -1, next = -1;
        for (int i = 0; i < static_cast<int>(heights.size()) && next < 0; top += heights[i++]) {
            auto line = DevPrint.GetPrintLine(i + 1);
            if (!line || !line->color) continue;
            if (first < 0) first = i;
            if (after >= 0 ? i > after : top > scrolled) next = i;
        }
        found = next < 0 ? first : next;
        if (found < 0) return;
        list->ScrollToCell(found);
        foundAt = list->Offset().y - list->MinimumOffset().y;
    }

    float width;
    std::shared_ptr<TableView> list;
    std::vector<float> heights;
    uint64_t shown = 0;
    int found = -1;
    float foundAt = -1;
};

}  // namespace

NodePtr NewLogPage(Size size) { return New<LogPage>(size); }
