// Parts that scripts in the data add to a view: tab bars, cards that react to a press, animations of its
// layout.
#include "app/controls/listenerlist.h"
#include "app/controls/pressaction.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/controls/tabtags.h"
#include "app/controls/timelineutil.h"
#include "engine/engine.h"

namespace {

using engine::Button;
using engine::Node;
using engine::Widget;
using script::Field;
using script::Function;
using script::Method;
using script::Methods;
using script::Object;
using script::Results;
using script::Table;
using script::Value;

// ---- tabs

TabAction ToTabAction(const Function& function) {
    if (!function) return {};
    return [function](int number) { return !(function(number) == Value(false)); };
}

struct TabBarOwner {
    std::shared_ptr<Object> bar;
};

// A script's tab bar. It is owned by its buttons and by the view with the tabs. Scripts hold it weakly,
// because their functions refer to the bar that calls them.
class TabBar final : public Object {
  public:
    void AddTabButton(Button& button, const Function& choose, const Function& leave, const Function& left) {
        button.Attach<TabBarOwner>().bar = shared_from_this();
        tab_.AddTabButton(button, ToTabAction(choose), ToTabAction(leave), ToTabAction(left));
        ++count_;
    }
    void startAutoTabView(ViewBase& host, Node& tabNode) {
        const Table names = host.ScriptGet("TabViews").AsTable();
        std::vector<std::string> views;
        for (int i = 1; i <= count_; ++i) views.push_back(names.Text(i));
        host.OnCleanup([bar = shared_from_this()] {});
        tab_.startAutoTabView(host, tabNode, std::move(views));
    }
    void ClickTabButton(Button& button) { tab_.ClickTabButton(button); }
    int GetIdx() { return tab_.GetIdx(); }

    const Methods* ScriptMethods() const override {
        static const Methods methods{{"AddTabButton", Method<&TabBar::AddTabButton>},
                                     {"startAutoTabView", Method<&TabBar::startAutoTabView>},
                                     {"ClickTabButton", Method<&TabBar::ClickTabButton>},
                                     {"GetIdx", Method<&TabBar::GetIdx>}};
        return &methods;
    }
    bool IsHeldWeaklyByScripts() const override { return true; }
    void OnHeldWeaklyByScript() override { engine::TheEngine().KeepAliveForFrame(shared_from_this()); }
    std::string ScriptName() const override { return "tab bar"; }

  private:
    Tab tab_;
    int count_ = 0;
};

void SetField(const Value& owner, const char* name, const Value& value) {
    if (const script::ObjectPtr object = owner.AsObject())
        object->ScriptSet(name, value);
    else
        owner.AsTable().Set(name, value);
}

}  // namespace

Results CombineListenTags(const std::vector<std::string>& views) {
    Table tags = Table::New(), tabs = Table::New();
    for (size_t i = 0; i < views.size(); ++i)
        for (const std::string& tag : ListenTag(views[i])) {
            if (!tabs.Has(tag)) {
                tags.Append(tag);
                tabs.Set(tag, Table::New());
            }
            tabs.Sub(tag).Append(static_cast<int>(i + 1));
        }
    return {tags, tabs};
}

namespace {

void InitAutoTabView(const Value& view, const Table& names) {
    const std::vector<std::string> views = names.Texts();
    SetField(view, "TabViews", names);
    SetField(view, "ListenTag", Function::Native([views](script::Args) { return CombineListenTags(views); }));
    SetField(view, "IsHaveDot",
             Function::Native([views](script::Args) { return std::ranges::any_of(views, IsHaveDot); }));
}

const ScriptModule tabsModule{"component.tab",
                              {{"create", Method<[] { return std::make_shared<TabBar>(); }>},
                               {"initAutoTabView", Method<&InitAutoTabView>},
                               {"changeListener", Field<&ListenerList<&Tab::OnChange>>}}};

// ---- press feedback

class PressAction final : public Object {
  public:
    explicit PressAction(Widget& widget) : widget_(widget.weak_from_this()) {}
    void resetZoomScale(float zoom) {
        if (const script::ObjectPtr widget = widget_.lock())
            AddPressFeedback(dynamic_cast<Widget&>(*widget), zoom);
    }
    const Methods* ScriptMethods() const override {
        static const Methods methods{{"resetZoomScale", Method<&PressAction::resetZoomScale>}};
        return &methods;
    }

  private:
    std::weak_ptr<Object> widget_;
};

const ScriptModule pressModule{"component.btPressAction", {{"create", Method<[](Widget& widget, float zoom) {
                                                                AddPressFeedback(widget, zoom);
                                                                return std::make_shared<PressAction>(widget);
                                                            }>}}};

// ---- animations of a layout

class TimelinePlayer final : public Object {
  public:
    TimelinePlayer(ViewBase& view, std::string layout)
        : view_(view.weak_from_this()), layout_(std::move(layout)) {}
    void play(const std::string& animation, int startFrame, const std::function<void()>& ended) {
        if (const script::ObjectPtr view = view_.lock())
            PlayTimeline(dynamic_cast<ViewBase&>(*view), animation, ended, ended ? startFrame : 0, layout_);
    }
    const Methods* ScriptMethods() const override {
        static const Methods methods{{"play", Method<&TimelinePlayer::play>}};
        return &methods;
    }

  private:
    std::weak_ptr<Object> view_;
    std::string layout_;
};

const ScriptModule timelinesModule{"component.timelineUtil",
                                   {{"create", Method<[](ViewBase& view, const std::string& layout) {
                                         return std::make_shared<TimelinePlayer>(view, layout);
                                     }>}}};

}  // namespace
