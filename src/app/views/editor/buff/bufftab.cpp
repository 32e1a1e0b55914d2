#include "app/views/editor/tabs.h"
#include "app/views/editor/viewconfig.h"

using namespace engine;

namespace {

// Editor for effects or triggers: the fields of the selected record on the left, the list on the right.
class BuffTab final : public ViewBase {
    std::shared_ptr<TabRow> tabs;
    PageSwitch curView{*this}, curListView{*this};

    void onCreate(CallArgs) override {
        constexpr float listLeft = viewconfig::pageSize.width - viewconfig::sideWidth;
        tabs = New<TabRow>(viewconfig::TabSize, 16);
        tabs->SetPosition(listLeft, viewconfig::listHeight);
        AddChild(tabs);
        auto choose = [this](const std::string& name) {
            std::string kind = name == "effects" ? "effect" : "trigger";
            curView.Show("editor.buff." + kind + "property");
            curListView.Show("editor.buff." + kind + "listview", {listLeft, 0});
            tabs->MarkSelected(name);
        };
        for (const char* name : {"effects", "triggers"}) tabs->Add(name, choose);
        choose("effects");
    }
};

const ViewClass buffTabView{"editor.buff.bufftab", {}, Make<BuffTab>};

}  // namespace
