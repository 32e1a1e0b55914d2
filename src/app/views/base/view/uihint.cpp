// Tooltips that need no class of their own.
#include "app/controls/hintbase.h"
#include "engine/richtext.h"
#include "engine/text.h"

using namespace engine;

namespace {

// Tooltip for any layout. The caller fills its nodes.
class UIHintEmpty final : public HintBase {
    void onCreate(CallArgs args) override {  // layout file
        createResourceNode(args[0].Text());
        BindLayout();
    }
};

void ShowText(RichText& text, const script::Value& markup, const script::Value& maximumWidth) {
    if (double width = maximumWidth.Number(0); width > 0)
        text.SetMaximumWidth(static_cast<float>(width) / text.ScaleX());
    text.SetText(markup.Text());
}

class HintStringView final : public HintBase {
    Member<RichText> strDesc{*this, "strDesc"};
    void onCreate(CallArgs args) override { ShowText(*strDesc, args[0], args[1]); }  // text, maximum width
};

class HintTitleStringView final : public HintBase {
    Member<Text> lbTitle{*this, "lbTitle"};
    Member<RichText> strDesc{*this, "strDesc"};
    void onCreate(CallArgs args) override {  // title, text, maximum width
        lbTitle->SetText(args[0].Text());
        ShowText(*strDesc, args[1], args[2]);
    }
};

const ViewClass empty{"base.view.uihintempty", {}, Make<UIHintEmpty>};
const ViewClass plain{"base.view.uihintstring", {.layout = "ui/base/hint_string.csb"}, Make<HintStringView>};
const ViewClass titled{
    "base.view.uihinttitlestring", {.layout = "ui/base/hint_titlestring.csb"}, Make<HintTitleStringView>};

}  // namespace
