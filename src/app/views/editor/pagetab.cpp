#include "app/views/editor/tabs.h"
#include "app/views/editor/viewconfig.h"
#include "engine/engine.h"
#include "rules/tables/settings.h"

using namespace engine;

namespace {

struct Page {
    const char *tab, *view;
    bool always = false;  // false: only has a tab if the setting EDITOR_PAGES names it or is "all"
};
constexpr Page pages[] = {{"simulator", "editor.simulator.simulatorview", true},
                          {"map edit", "editor.map.mapeditview", true},
                          {"other tools", "editor.worldmap.navmeshgenerator", true},
                          {"soldier edit", "editor.soldier.soldiereditview"},
                          {"hero edit", "editor.hero.heroeditview"},
                          {"team edit", "editor.team.teameditview"},
                          {"skill edit", "editor.skill.skilleditview"},
                          {"spell edit", "editor.spell.spelleditview"},
                          {"buff edit", "editor.buff.buffeditview"},
                          {"projectile", "editor.projectile.projectileeditview"}};
constexpr Size tabSize{100, 80};
constexpr float pageHeight = 640 * 8 / 9.f;

// The editor's pages below a row of tabs. One page is visible at a time.
class PageTab final : public ViewBase {
  public:
    void SelTab(const std::string& name) {
        for (const Page& page : pages)
            if (page.tab == name) ScaleToFit(*switch_.Show(page.view));
        tabs_->MarkSelected(name);
    }

  private:
    std::shared_ptr<TabRow> tabs_;
    PageSwitch switch_{*this};

    void onCreate(CallArgs args) override {  // args: the first tab
        SetAnchor({0, 0});
        tabs_ = New<TabRow>(tabSize, 18);
        tabs_->SetPosition(0, pageHeight);
        AddChild(tabs_);
        const std::string wanted = SettingText("EDITOR_PAGES"), asked = args[0].Text();
        std::string first = pages[0].tab;
        for (const Page& page : pages) {
            bool isWanted = wanted == "all" || wanted == page.tab;
            if (!(page.always || isWanted) || !ViewClass::Find(page.view)) continue;
            tabs_->Add(page.tab, [this](const std::string& name) { SelTab(name); });
            if (asked == page.tab) first = asked;
        }
        SelTab(first);
    }

    // Scales pages that have a size to the available space.
    static void ScaleToFit(Node& page) {
        Size size = page.GetSize(), room{TheEngine().VisibleSize().width, pageHeight};
        if (size.width > 0) page.SetScale(std::min(room.width / size.width, room.height / size.height));
    }
};

const ViewClass pageTabView{"editor.pagetab", {.autoLayout = true}, Make<PageTab>};

}  // namespace
