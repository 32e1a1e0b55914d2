#include "app/controls/autoswitch.h"

#include "engine/action.h"

using namespace engine;

namespace {

struct Switcher {
    std::vector<Alternative> list;
    size_t index = SIZE_MAX;
    NodePtr shown;
    double waited = 0;

    void ShowNext() {
        for (size_t tries = 0; tries < list.size(); ++tries) {
            index = index + 1 < list.size() ? index + 1 : 0;
            if (!list[index].hasSomething()) continue;
            if (list[index].node != shown) Show(list[index].node);
            return;
        }
    }
    void Show(const NodePtr& chosen) {
        constexpr double fade = 0.3;
        for (const Alternative& other : list)
            if (other.node != shown) other.node->SetVisible(false);
        auto appear = [chosen] {
            chosen->SetOpacity(0);
            chosen->SetVisible(true);
            chosen->Run(FadeIn(fade));
        };
        if (shown) {
            shown->StopActions();
            shown->SetOpacity(255);
            shown->Run(Sequence({FadeOut(fade), Hide(), Call(appear)}));
        } else {
            appear();
        }
        shown = chosen;
    }
};

}  // namespace

void CompAutoSwitch(Node& node, std::vector<Alternative> alternatives) {
    bool first = !node.Attached<Switcher>();
    auto& switcher = node.Attach<Switcher>();
    switcher.list = std::move(alternatives);
    if (!first) return;
    switcher.ShowNext();
    node.SetUpdate([&switcher](double elapsed) {
        switcher.waited += elapsed;
        if (switcher.waited <= 2.6) return;
        switcher.waited = 0;
        switcher.ShowNext();
    });
}
