// Tab bars, and the red dots that tell of news behind a view.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/button.h"
#include "packages/mvc/viewbase.h"

// A view's red dot: its own file declares it, whoever shows a way to the view asks for it, in a drawing that keeps itself
// current (keepcurrent.h).
//
//     const ViewDot signInDot{"activity.uisignin", [] { return GetManager<SignInMgr>().CanSign(); }};
class ViewDot {
  public:
    ViewDot(const char* viewName, std::function<bool()> isHave);
    // Data texts that show the dot listen to these records.
    ViewDot(const char* viewName, std::vector<std::string> tags, std::function<bool()> isHave);
    // Of a tabbed view: any of its tabs.
    ViewDot(const char* viewName, std::vector<std::string> tabViews);
    ViewDot(const ViewDot&) = delete;
};
bool IsHaveDot(const std::string& viewName);  // false for views without one
std::vector<std::string> ListenTag(const std::string& viewName);  // for data texts

// What a tab does when it is chosen or left. It takes the tab's number (from 1) or nothing. When choosing answers false,
// the former tab stays.
class TabAction {
  public:
    TabAction() = default;
    TabAction(std::nullptr_t) {}
    template <class F>
    TabAction(F function) {
        call_ = [function = std::move(function)](int number) mutable {
            auto call = [&] {
                if constexpr (std::is_invocable_v<F&, int>)
                    return function(number);
                else
                    return function();
            };
            if constexpr (std::is_same_v<decltype(call()), bool>) return call();
            call();
            return true;
        };
    }
    bool operator()(int number) const { return !call_ || call_(number); }

  private:
    std::function<bool(int)> call_;
};

// The red dot of a button, where its layout has one: imgDot, sprDot or dot in it, or beside btnMail a dotMail.
void ShowDot(engine::Node& button, bool shows);

// How the chosen one of several tabs looks. Tab does it by itself.
void MarkTab(engine::Button& button, bool chosen);
void ColorTabName(engine::Text& name, bool chosen);  // of a tab whose name isn't its button's title

// A row of buttons of which one is chosen. Of a button's children, `imgSel` shows while it is chosen, `imgDot` when its view
// has news.
class Tab {
  public:
    Tab() = default;
    Tab(const Tab&) = delete;

    // `leave` is called while its tab still looks chosen, `left` when it doesn't any more.
    void AddTabButton(engine::Button& button, TabAction choose = {}, TabAction leave = {},
                      TabAction left = {});
    // From now on the chosen tab's view shows in the node. After the buttons were added.
    void startAutoTabView(ViewBase& host, engine::Node& tabNode, std::vector<std::string> tabViews);

    void Select(int number);  // an unknown one: the first, unless another is chosen already
    void ClickTabButton(engine::Button& button);
    int GetIdx() const { return chosen_; }  // 0 before the first choice
    const ViewPtr& TabView() const { return view_; }

    // Called after every choice in any tab bar.
    static void OnChange(std::function<void()> listener);

  private:
    struct Entry {
        std::weak_ptr<engine::Node> button;
        TabAction choose, leave, left;
        void Mark(bool chosen) const;
    };
    void ShowDots();
    void ShowView(const std::string& viewName);

    std::vector<Entry> entries_;
    int chosen_ = 0;
    std::weak_ptr<engine::Node> host_, tabNode_;
    std::vector<std::string> tabViews_;
    ViewPtr view_;
};
