// Tab bars, and the red dots that announce news in a view.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/button.h"
#include "packages/mvc/viewbase.h"

// A view's red dot, which is declared in the view's own file. A screen with a button for the view shows the
// dot on the button if IsHaveDot returns true. It asks again after changes, with KeepCurrent (keepcurrent.h).
//
//     const ViewDot seasonTaskDot{"war.season.uiseasontask", {"warTaskGetReward"}, HasSeasonTaskReward};
class ViewDot {
  public:
    ViewDot(const char* viewName, std::function<bool()> isHave);
    // `tags` are the records to which scripts that show the dot must listen.
    ViewDot(const char* viewName, std::vector<std::string> tags, std::function<bool()> isHave);
    // For a view with tabs: it has a dot if any of its tabs has one.
    ViewDot(const char* viewName, std::vector<std::string> tabViews);
    ViewDot(const ViewDot&) = delete;
};
bool IsHaveDot(const std::string& viewName);  // false for views without one
std::vector<std::string> ListenTag(const std::string& viewName);  // for scripts in the data

// Called when a tab is chosen or left. The function takes the tab's number (from 1) or nothing. If it returns
// false for the chosen tab, the previous tab stays.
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

// Shows or hides a button's red dot if its layout has one: imgDot, sprDot or dot inside the button, or
// dotMail beside btnMail.
void ShowDot(engine::Node& button, bool shows);

// Marks a button as the chosen tab or not. Tab does this itself.
void MarkTab(engine::Button& button, bool chosen);
void ColorTabName(engine::Text& name, bool chosen);  // for a tab whose name isn't its button's title

// A row of buttons of which one is chosen. A button's child `imgSel` is visible while it is chosen, and
// `imgDot` when its view has news.
class Tab {
  public:
    Tab() = default;
    Tab(const Tab&) = delete;

    // `leave` is called while its tab is still marked as chosen, `left` afterwards.
    void AddTabButton(engine::Button& button, TabAction choose = {}, TabAction leave = {},
                      TabAction left = {});
    // From now on, the node shows the chosen tab's view. Call this after the buttons were added.
    void startAutoTabView(ViewBase& host, engine::Node& tabNode, std::vector<std::string> tabViews);

    void Select(int number);  // an unknown number chooses the first tab, unless one is chosen already
    void ClickTabButton(engine::Button& button);
    int GetIdx() const { return chosen_; }  // 0 before the first choice
    const ViewPtr& TabView() const { return view_; }

    // `listener` is called after every choice in any tab bar.
    static void OnChange(Kept<void()> listener);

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
