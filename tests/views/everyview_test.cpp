// Every view is opened on the development world, tapped wherever it can be tapped, and left again.
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "base/log.h"
#include "engine/layoutcheck.h"
#include "engine/widget.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "tools/viewexamples.h"

using namespace engine;

namespace {

struct EveryView : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        FillViews(server);
        SyncWorld();
    }

    static void FindTaps(Node& node, std::vector<Vec2>& places) {
        if (!node.IsVisible()) return;
        auto* widget = dynamic_cast<Widget*>(&node);
        Vec2 middle = node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
        if (widget && widget->IsTouchEnabled() && widget->IsTouchable(middle)) places.push_back(middle);
        for (const NodePtr& child : std::vector(node.Children())) FindTaps(*child, places);
    }

    void Play(const std::string& name, const std::string& arguments) {
        auto scene = New<engine::Scene>("test");
        TheEngine().RunScene(scene);
        ViewPtr view = AppStatic->MakeView(name, ReadViewArguments(arguments));
        if (auto* hint = dynamic_cast<HintBase*>(view.get())) {
            hint->ShowHint({400, 320});
        } else if (!view->Parent()) {
            if (!view->GetClass().autoLayout) view->SetPosition(scene->GetSize().width / 2, scene->GetSize().height / 2);
            scene->AddChild(view);
        }
        Step(0.3);
        for (const std::string& fault : LayoutFaults(*scene)) {
            if (!name.starts_with("editor.") && fault.find(" is small: ") != std::string::npos) ADD_FAILURE() << name << " " << arguments << ": " << fault;
            printInfo("look at %s: %s", name, fault);
        }
        std::vector<Vec2> places;
        FindTaps(*scene, places);
        constexpr size_t most = 12;
        for (size_t i = 0; i < std::min(places.size(), most) && TheEngine().RunningScene() == scene.get(); ++i) TapAt(places[i]);
        Until([] { return !scenestack.IsChanging(); });
    }
};

}  // namespace

TEST_F(EveryView, OpensAndTakesTaps) {
    auto examples = ViewExamples();
    for (const std::string& name : ViewClass::Names()) {
        auto [first, last] = examples.equal_range(name);
        if (first == last && !name.starts_with("test.")) printInfo("no example of %s in tests/views/examples", name);
        for (auto example = first; example != last; ++example) {
            const std::string& arguments = example->second;
            if (arguments == "-") continue;
            printInfo("every view: %s %s", name, arguments);
            try {
                Play(name, arguments);
            } catch (const std::exception& error) {
                ADD_FAILURE() << name << " " << arguments << ": " << error.what();
            }
            for (const std::string& error : TakeErrors())
                if (error.find("not found view") == std::string::npos) ADD_FAILURE() << name << " " << arguments << ": " << error;
        }
    }
}
