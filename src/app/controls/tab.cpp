#include "app/controls/tab.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/palette.h"

using namespace engine;

namespace {

struct Dot {
    std::vector<std::string> tags, tabViews;
    std::function<bool()> isHave;
};
auto& Dots() {
    static auto* dots = new std::map<std::string, Dot>;
    return *dots;
}
constexpr double pageSeconds = 0.15;
std::vector<std::function<void()>> listeners;

void ShowChild(Node& button, const char* name, bool visible) {
    if (NodePtr child = button.ChildByName(name)) child->SetVisible(visible);
}

}  // namespace

ViewDot::ViewDot(const char* viewName, std::function<bool()> isHave)
    : ViewDot(viewName, {}, std::move(isHave)) {}
ViewDot::ViewDot(const char* viewName, std::vector<std::string> tags, std::function<bool()> isHave) {
    Dots()[viewName] = {std::move(tags), {}, std::move(isHave)};
}
ViewDot::ViewDot(const char* viewName, std::vector<std::string> tabViews) {
    Dots()[viewName] = {{}, std::move(tabViews), nullptr};
}

std::vector<std::string> ListenTag(const std::string& viewName) {
    auto dot = Dots().find(viewName);
    if (dot == Dots().end()) return {};
    std::vector<std::string> tags = dot->second.tags;
    for (const std::string& view : dot->second.tabViews)
        for (const std::string& tag : ListenTag(view))
            if (std::find(tags.begin(), tags.end(), tag) == tags.end()) tags.push_back(tag);
    return tags;
}

bool IsHaveDot(const std::string& viewName) {
    auto dot = Dots().find(viewName);
    if (dot == Dots().end()) return false;
    const auto& views = dot->second.tabViews;
    return (dot->second.isHave && dot->second.isHave()) || std::any_of(views.begin(), views.end(), IsHaveDot);
}

static NodePtr DotOf(Node& button) {
    for (const char* name : {"imgDot", "sprDot", "dot"})
        if (const NodePtr dot = button.Find(name)) return dot;
    // The dot of a button "btnArena" may be called "dotArena", and be anywhere in the view.
    const std::string& name = button.StoredName();
    const size_t own = name.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
    if (own == std::string::npos) return nullptr;
    return FindNearby(button, "dot" + name.substr(own, name.find_first_of("@$", own) - own));
}

void ShowDot(Node& button, bool shows) {
    if (const NodePtr dot = DotOf(button)) dot->SetVisible(shows);
}

void Tab::AddTabButton(Button& button, TabAction choose, TabAction leave, TabAction left) {
    entries_.push_back({button.Self(), std::move(choose), std::move(leave), std::move(left)});
    ShowChild(button, "imgSel", false);
    ShowDot(button, false);
    button.OnClick([this, number = static_cast<int>(entries_.size())] { Select(number); });
}

void MarkTab(Button& button, bool chosen) {
    button.SetEnabled(!chosen);
    button.SetBright(!chosen);
    if (const NodePtr mark = button.Find("imgSel")) {
        mark->SetVisible(chosen);
        button.SetProgram(nullptr);  // the mark shows that it is chosen, so the button needn't look disabled
    }
    if (!UsesNewDesign(button)) return;
    const auto name = button.Find<Text>("tabName");
    ColorTabName(name ? *name : button.TitleText(), chosen);
}
void ColorTabName(Text& name, bool chosen) {
    name.SetTextColor(PaletteColor(chosen ? "chosentab" : "tabname"));
}

void Tab::Entry::Mark(bool chosen) const {
    if (const NodePtr node = button.lock()) MarkTab(static_cast<Button&>(*node), chosen);
}

void Tab::Select(int number) {
    const bool isKnown = number >= 1 && number <= static_cast<int>(entries_.size());
    if (!isKnown) number = 1;
    if (number == chosen_ || entries_.empty() || (!isKnown && chosen_)) return;
    int former = std::exchange(chosen_, number);
    auto index = static_cast<size_t>(number - 1);
    if (!entries_[index].choose(number)) {
        chosen_ = former;
        return;
    }
    if (view_) std::exchange(view_, nullptr)->RemoveFromParent();
    if (former) {
        const Entry left = entries_[static_cast<size_t>(former - 1)];  // copied: a callback may add buttons
        left.leave(former);
        left.Mark(false);
        left.left(former);
    }
    ShowView(index < tabViews_.size() ? tabViews_[index] : std::string());
    entries_[index].Mark(true);
    for (auto& listener : std::vector(listeners)) base::RunGuarded("tab", listener);
}

void Tab::ShowView(const std::string& viewName) {
    const NodePtr host = host_.lock(), tabNode = tabNode_.lock();
    if (!host || !tabNode) return;
    if (!viewName.empty()) {
        view_ = AppStatic->createView(viewName);
        PutInto(*tabNode, view_);
        view_->SetCascadeOpacity(true);
        view_->SetOpacity(0);
        view_->Run(FadeIn(pageSeconds));
    }
    host->ScriptSet("m_tabView", view_);
}

void Tab::ClickTabButton(Button& button) {
    for (size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i].button.lock().get() == &button) Select(static_cast<int>(i) + 1);
}

void Tab::startAutoTabView(ViewBase& host, Node& tabNode, std::vector<std::string> tabViews) {
    host_ = host.Self();
    tabNode_ = tabNode.Self();
    tabViews_ = std::move(tabViews);
    ShowDots();
}

void Tab::ShowDots() {
    const NodePtr host = host_.lock(), tabNode = tabNode_.lock();
    if (!host || !tabNode) return;
    const KeepCurrent kept(*tabNode, host->WeakCallback([this] { ShowDots(); }));
    for (size_t i = 0; i < std::min(entries_.size(), tabViews_.size()); ++i)
        if (const NodePtr button = entries_[i].button.lock()) ShowDot(*button, IsHaveDot(tabViews_[i]));
}

void Tab::OnChange(Kept<void()> listener) { listeners.push_back(std::move(listener)); }
