#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/bag/bagpane.h"
#include "app/views/bag/itemuse.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

namespace {

class UIBagItem final : public ViewBase, public BagPane {
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"};
    Maybe<Node> btMultUse{*this, "btMultUse"};
    Member<engine::Button> btUse{*this, "btUse"};

    void onCreate(CallArgs) override {
        constexpr float fromTop = 5;
        StackTexts(*getResourceNode(), fromTop);
        EnsureWrapWidth(*lbDesc);
    }
    void Update(const RecordPtr& entry) override {
        MarkSeen(entry);
        const auto item = AsPtr<record::item>(entry);
        int64_t id = item->tmplId();
        SetItemInfo(id, std::to_string(item->stack()),
                    {.icon = &*ndIcon, .amount = &*lbAmt, .name = &*lbName, .quality = &*imgQuality});
        const config::item tmpl = Items().GetItemTemplate(id);
        SetTextQuality(*lbName, tmpl.quality());
        lbDesc->SetText(ApplyDesc(tmpl.desc()));
        const bool decomposes = GetManager<BarrackMgr>().IsCanDecompose(id),
                   isUsed = !decomposes && CanUseItem(item);
        btUse->SetVisible(decomposes || isUsed);
        btUse->SetTitle(GetDesc(decomposes ? "分解" : "使用"));
        btUse->OnClick([item, decomposes] {
            if (decomposes) return void(OpenFeature("barrack.barrackdecompose", item));
            UseItem(item);
        });
        btMultUse->SetVisible(isUsed);
    }
};

const ViewClass bagItemView{"bag.uibagitem", {.layout = "ui/bag/bag_item.csb"}, Make<UIBagItem>};

}  // namespace
