#include "app/views/editor/tabs.h"

#include "app/controls/app.h"
#include "app/views/editor/viewconfig.h"
#include "base/log.h"
#include "engine/image.h"

using namespace engine;

void TabRow::Add(const std::string& name, std::function<void(const std::string&)> chosen) {
    float x = tab_.width * static_cast<float>(tabs_.size());
    auto ground = New<ColorLayer>(Color{255, 255, 255}, tab_);
    ground->SetAnchor({0, 0});
    ground->SetPosition(x, 0);
    ground->SetOpacity(128);
    AddChild(ground);
    auto label = New<Text>(name, fontSize_);
    label->SetAlign(Text::Align::Center);
    label->SetVerticalAlign(Text::VerticalAlign::Center);
    label->SetArea(tab_, true);
    label->SetAnchor({0, 0});
    label->SetPosition(x, 0);
    label->SetName(name);
    label->OnClick([name, chosen = std::move(chosen)] {
        printInfo("sel button clicked");
        chosen(name);
    });
    AddChild(label);
    tabs_.push_back({name, ground});
    MarkSelected("");
}

void TabRow::MarkSelected(const std::string& name) {
    for (const Tab& tab : tabs_) {
        auto grey = static_cast<uint8_t>(255 * (tab.name == name ? 0.8 : 0.2));
        tab.ground->SetTint({grey, grey, grey});
    }
}

ViewPtr PageSwitch::Show(const std::string& viewName, Vec2 place) {
    if (page_) page_->RemoveFromParent();
    page_ = nullptr;
    page_ = AppStatic->createView(viewName);
    page_->SetAnchor({0, 0});
    page_->SetPosition(place);
    parent_.AddChild(page_);
    return page_;
}
