#include "engine/text.h"
#include "packages/mvc/viewbase.h"

namespace {

// The last row of a huge list: more is coming, or this was all.
class UIHugeListStatus final : public ViewBase {
    Member<engine::Text> loadDesc{*this, "loadDesc"}, emptyDesc{*this, "emptyDesc"};

    void onUpdate(float width, float height, bool complete) {
        for (engine::Text* text : {&*loadDesc, &*emptyDesc}) text->SetPosition(width / 2, height / 2);
        loadDesc->SetVisible(!complete);
        emptyDesc->SetVisible(complete);
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods({{"onUpdate", script::Method<&UIHugeListStatus::onUpdate>}}, ViewBase::ScriptMethods());
        return &methods;
    }
};

const ViewClass view{"base.view.uihugeliststatus", {.layout = "ui/base/hugelist_status.csb"}, Make<UIHugeListStatus>};

}  // namespace
