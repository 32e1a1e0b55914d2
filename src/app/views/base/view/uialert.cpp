#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "packages/mvc/viewbase.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Questions that the player doesn't want to be asked again during this run.
std::set<std::string> skipped;

class UIAlert final : public AlertView {
    Member<ScrollView> scText{*this, "scText"};
    Member<RichText> alertDesc{*this, "alertDesc"};
    Member<Node> nodeAlert{*this, "nodeAlert"};
    Member<Button> btAlertSure{*this, "btAlertSure"};
    Member<Text> btAlertSureTitle{*this, "btAlertSureTitle"};
    Member<Node> nodeConfirm{*this, "nodeConfirm"};
    Member<Button> btSure{*this, "btSure"}, btCancel{*this, "btCancel"};
    Member<Text> btSureTitle{*this, "btSureTitle"}, btCancelTitle{*this, "btCancelTitle"};
    Member<Node> ndSkipTag{*this, "ndSkipTag"}, imgSkipTag{*this, "imgSkipTag"};
    Member<Widget> lySkipTag{*this, "lySkipTag"};

    // desc, ok, cancel, okTitle, cancelTitle, isAlert, skipTag. False when the alert needn't be shown.
    bool ShowAlert(CallArgs args) override {
        auto title = [](Text& text, const script::Value& value) {
            if (!value.IsNil()) text.SetText(GetDesc(value.Text()));
        };
        alertDesc->SetText(GetDesc(args[0].Text()));
        bool isAlert = args[5].Truth();
        nodeAlert->SetVisible(isAlert);
        nodeConfirm->SetVisible(!isAlert);
        title(isAlert ? *btAlertSureTitle : *btSureTitle, args[3]);
        title(*btCancelTitle, args[4]);
        Answer(*btAlertSure, args[1].AsFunction());
        Answer(*btSure, args[1].AsFunction());
        Answer(*btCancel, args[2].AsFunction());
        std::string skipTag = args[6].IsNil() ? "" : args[6].Text();
        ndSkipTag->SetVisible(!skipTag.empty());
        FitText();
        if (skipTag.empty()) return true;
        if (skipped.contains(skipTag)) {
            if (auto ok = args[1].AsFunction()) ok();
            return false;
        }
        imgSkipTag->SetVisible(false);
        lySkipTag->OnClick([this, skipTag] {
            bool skip = skipped.insert(skipTag).second;
            if (!skip) skipped.erase(skipTag);
            imgSkipTag->SetVisible(skip);
        });
        return true;
    }

    // As high as the text; what the screen can't hold scrolls.
    void FitText() {
        constexpr float lowest = 320, around = 160, skipRow = 80;
        float more = around + (ndSkipTag->IsVisible() ? skipRow : 0), text = alertDesc->GetSize().height;
        text = std::min(text, TheEngine().VisibleSize().height - 20 - more);
        scText->SetSize({scText->GetSize().width, text});
        getResourceNode()->SetSize({getResourceNode()->GetSize().width, std::max(lowest, text + more)});
    }

    void Answer(Button& button, const script::Function& function) {
        button.OnClick([this, function] {
            if (!skipClose) CloseSecondaryView(*this);
            if (function) function();
        });
    }

    // As ShowAlert, then the replace tag.
    void onCreate(CallArgs args) override {
        if (!args[7].IsNil()) replaceTag = args[7].Text();
        ShowAlert(args) ? OpenSecondaryView(*this, {.z = 3}) : CloseSecondaryView(*this);
    }
};

const ViewClass alertView{
    "base.view.uialert", {.layout = "ui/base/alert_common.csb", .popup = true}, Make<UIAlert>};

}  // namespace
