#include "app/controls/hugelistutil.h"
#include "engine/text.h"

namespace {

class UIHugeListStatus final : public HugeListStatus {
    Member<engine::Text> loadDesc{*this, "loadDesc"}, emptyDesc{*this, "emptyDesc"};

    void onUpdate(float width, float height, bool complete) override {
        for (engine::Text* text : {&*loadDesc, &*emptyDesc})
            text->SetPosition(text->Parent()->ToLocal(ToWorld({width / 2, height / 2})));
        loadDesc->SetVisible(!complete);
        emptyDesc->SetVisible(complete);
    }
};

const ViewClass hugeListStatusView{
    "base.view.uihugeliststatus", {.layout = "ui/base/hugelist_status.csb"}, Make<UIHugeListStatus>};

}  // namespace
