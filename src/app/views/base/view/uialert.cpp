#include "app/controls/alertlayout.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "engine/engine.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Player ids and skip tags of questions that aren't asked again until the application restarts.
std::vector<std::pair<int64_t, script::Value>> skipped;

class UIAlert final : public AlertView {
    Member<Node> imgSkipTag{*this, "imgSkipTag"};
    Member<Widget> lySkipTag{*this, "lySkipTag"};

    // Arguments: desc, ok, cancel, okTitle, cancelTitle, isAlert,
    // skipTag. Returns false when the alert is skipped.
    bool ShowAlert(CallArgs args) override {
        auto title = [](const script::Value& value) {
            return value.IsNil() ? std::string() : GetDesc(value.Text());
        };
        const script::Value skipTag = args[6];
        const bool asks = !args[5].IsTrue();
        FillAlert(*getResourceNode(), {.text = GetDesc(args[0].Text()),
                                       .sureTitle = title(args[3]),
                                       .cancelTitle = title(args[4]),
                                       .sure = Answer(args[1].AsFunction(), asks),
                                       .cancel = Answer(args[2].AsFunction()),
                                       .asks = asks,
                                       .canSkip = skipTag.IsTrue()});
        if (!skipTag) return true;
        const std::pair question{PlayerId(), skipTag};
        if (std::ranges::count(skipped, question)) {
            if (auto ok = args[1].AsFunction()) ok();
            return false;
        }
        imgSkipTag->SetVisible(false);
        lySkipTag->OnClick([this, question] {
            const bool skip = !std::erase(skipped, question);
            if (skip) skipped.push_back(question);
            imgSkipTag->SetVisible(skip);
        });
        return true;
    }

    std::function<void()> Answer(const script::Function& function, bool mustBeSeen = false) {
        return [this, function, mustBeSeen] {
            if (mustBeSeen && IsHastyAnswer()) return;
            if (!skipClose) CloseSecondaryView(*this);
            if (function) function();
        };
    }

    // Arguments: those of ShowAlert, replace tag, parent.
    void onCreate(CallArgs args) override {
        replaceTag = args[7];
        const auto parent = args[8].As<Node>();
        if (ShowAlert(args))
            OpenSecondaryView(parent ? *parent : *TheEngine().RunningScene(), *this, {.z = 3});
        else
            CloseSecondaryView(*this);
    }
};

const ViewClass alertView{
    "base.view.uialert", {.layout = "ui/base/alert_common.csb", .popup = true}, Make<UIAlert>};

}  // namespace
