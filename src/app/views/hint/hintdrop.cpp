#include "app/controls/hintbase.h"
#include "app/views/hint/itemtexts.h"
#include "engine/text.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

namespace {

class HintDrop final : public HintBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};

    // Args: a reward, or nil with the keys of a name and of a description.
    void onCreate(CallArgs args) override {
        lbDesc->SetWrapWidth(288);
        const script::Value& drop = args[0];
        if (drop.IsNil()) {
            lbName->SetText(GetDesc(args[1].Text()));
            lbDesc->SetText(GetDesc(args[2].Text()));
            return;
        }
        auto field = [&](const char* name, const char* other) {
            return (drop[name].IsNil() ? drop[other] : drop[name]).Int();
        };
        int64_t type = GetRootDropType(field("type", "droptype")), param = field("param", "dropparam");
        ItemTexts texts = DescribeItem(type, param);
        if (type == DROP_TYPE::TeamHeroXP) texts = {GetDesc("heroexp"), GetDesc("heroexp_desc")};
        if (texts.title.empty()) return;
        lbName->SetText(texts.title);
        lbDesc->SetText(texts.description);
    }
};

const ViewClass hintDropView{"hint.hintdrop", {.layout = "ui/base/hint_item_w.csb"}, Make<HintDrop>};

}  // namespace
