#include "app/debug/consolepages.h"
#include "base/chance.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {
constexpr float lineHeight = 26;
constexpr int smallFontSize = 20;
}  // namespace

std::shared_ptr<Text> NewWrappedLine(const std::string& text, float width) {
    auto line = New<Text>("", consoleFontSize, "font/PingFangRegular.ttf");
    line->SetBreakAnywhere(true);
    line->SetWrapWidth(width);
    line->SetText(text);
    return line;
}

std::shared_ptr<TableView> NewConsoleList(const Rect& place, ConsoleLines lines) {
    auto list = New<TableView>(Size{place.width, place.height});
    list->SetAnchor({0, 0});
    list->SetPosition(place.x, place.y);
    bool wraps = lines.height != nullptr;
    auto size = [height = lines.height, width = place.width](int index) {
        return Size{width, height ? height(index) : lineHeight};
    };
    auto cell = [line = lines.line, wraps, width = place.width](TableView& table, int index) {
        CellPtr cell = table.TakeFreeCell();
        if (!cell) {
            cell = New<TableCell>();
            auto text = wraps ? NewWrappedLine("", width) : New<Text>("", smallFontSize);
            text->SetAnchor({0, 0});
            cell->AddChild(text);
        }
        ConsoleLine shown = line(index);
        auto& text = static_cast<Text&>(*cell->Children().front());
        text.SetText(shown.text);
        text.SetTextColor(shown.color);
        return cell;
    };
    auto touched = [touched = lines.touched](const CellPtr& cell) {
        if (touched) touched(cell->Index());
    };
    list->SetSource({lines.count, size, cell, touched});
    return list;
}

std::shared_ptr<Widget> NewConsoleButton(const std::string& title, Vec2 place, std::function<void()> click) {
    auto button = New<Text>(title, smallFontSize);
    button->SetAnchor({0, 0});
    button->SetPosition(place);
    button->SetName(title);
    button->OnClick(std::move(click));
    return button;
}

void ShowConsoleWarning(Node& page, const std::string& text) {
    Size screen = TheEngine().VisibleSize();
    auto warning = New<Text>(text, 48);
    warning->SetTextColor({255, 68, 68});
    warning->SetAnchor({0, 0});
    warning->SetPosition(screen.width, base::RandomBetween(100.f, screen.height - 100));
    page.AddChild(warning, 10);
    warning->Run(Sequence({MoveTo(6, {-warning->GetSize().width, warning->Position().y}), RemoveSelf()}));
}
