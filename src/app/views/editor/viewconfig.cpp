#include "app/views/editor/viewconfig.h"

#include "base/log.h"
#include "engine/image.h"
#include "rules/records/notifydispatch.h"

using namespace engine;

std::shared_ptr<Text> AddLabel(Node& parent, const std::string& text, Vec2 place, float width) {
    auto label = New<Text>(text, viewconfig::FontSize);
    label->SetAnchor({0, 0.5f});
    if (width > 0) {
        label->SetVerticalAlign(Text::VerticalAlign::Center);
        label->SetArea({width, viewconfig::PropHeight}, true);
    }
    label->SetPosition(place);
    parent.AddChild(label);
    return label;
}

std::shared_ptr<Button> AddTextButton(Node& parent, const std::string& text, Vec2 center,
                                      std::function<void()> clicked) {
    auto button = New<Button>("art/row.png");
    button->SetSlice(14);
    button->SetSize({std::max(44.f, Text(text, viewconfig::ButtonFontSize).TextSize().width + 24), 30});
    button->SetTitle(text);
    button->TitleText().SetFontSize(viewconfig::ButtonFontSize);
    button->SetPosition(center);
    button->SetName(text);
    button->OnClick([text, clicked = std::move(clicked)] {
        printInfo("%s button clicked", text);
        clicked();
    });
    parent.AddChild(button);
    return button;
}

void AddBackground(Node& parent, Rect box, Color color) {
    auto ground = New<ColorLayer>(color, Size{box.width, box.height});
    ground->SetAnchor({0, 0});
    ground->SetPosition(box.x, box.y);
    parent.AddChild(ground, -1);
}

void ListenEditor(Node& node, std::initializer_list<int> tags,
                  std::function<void(const Notification&)> listener) {
    for (int tag : tags) {
        auto id = NotifyDispatch.AddNotifyListener(tag, node.WeakCallback(listener), &node);
        node.OnCleanup([tag, id] { NotifyDispatch.RemoveNotifyListener(tag, id); });
    }
}

void ListenEditor(Node& node, std::initializer_list<int> tags, std::function<void()> listener) {
    ListenEditor(node, tags, [listener = std::move(listener)](const Notification&) { listener(); });
}
