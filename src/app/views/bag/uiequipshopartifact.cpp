#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/views/bag/synthesispage.h"
#include "app/views/bag/uitreasureselect.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Crafts artifacts. Better ones consume a lesser artifact, which the player selects.
class UIEquipShopArtifact final : public SynthesisPage {
    static constexpr int lesserColumn = 3;
    int64_t chosen = 0;  // dataId of the lesser artifact that the player has selected

    int64_t VendorKind() const override { return 2; }
    const char* MissingMaterialText() const override { return "图纸或符文不足，无法合成"; }
    const char* MissingSpecialText() const override { return "请先添加合成所需的神器"; }
    void OnRowChosen() override { chosen = 0; }
    void OnMade() override { chosen = 0; }

    static bool NeedsLesserArtifact(const config::exchange& row) {
        return VendorMgr::CostOf(row, lesserColumn).type != 0;
    }
    Columns MaterialColumns(const config::exchange& row) const override {
        for (const Columns& group : {Columns{1, 2, 6}, Columns{2, 7, 10}})
            for (int column = group.first; column <= group.last; ++column)
                if (VendorMgr::CostOf(row, column).type != 0) return group;
        return {};
    }

    std::optional<bool> ShowSpecialMaterial(Material& place, const Cost& cost) override {
        if (!Items().GetEquipTemplate(cost.param) || Items().GetItemTemplate(cost.param)) return {};
        const auto piece = chosen ? GetRecord<record::equip>(chosen) : nullptr;
        const bool isChosen = piece && piece->tmplId() == cost.param;
        if (place.imgPlus) place.imgPlus->SetVisible(!isChosen);
        place.lbAmt->SetVisible(isChosen);
        const int64_t owned = std::ssize(AllRecords<record::equip>({.tmplId = cost.param}));
        const bool suffices = ShowMaterialCount(place, owned, cost);
        if (!isChosen) SetIcon(*place.ndIcon, "");
        place.RootAs<Widget>().OnClick([this, id = cost.param] { ChooseLesserArtifact(id); });
        return isChosen && suffices;
    }

    void ChooseLesserArtifact(int64_t id) {
        if (!OneRecord<record::equip>({.tmplId = id, .heroId = 0}))
            return FloatMsg("背包中没有这种神器", false);
        const auto choose = Callback(WeakCallback([this](CallArgs picked) {
            chosen = picked[0]["dataId"].Int();
            Refresh();
        }));
        const auto fits =
            Callback([id](CallArgs entry) -> script::Value { return entry[0]["id"].Int() == id; });
        const auto current = chosen ? GetRecord<record::equip>(chosen) : nullptr;
        OpenFeatureWith("bag.uitreasureselect",
                        TreasureChoice{.current = current, .choose = choose, .filter = fits});
    }

    request::Vendor_Buy MakeRequest(const config::exchange& row) const override {
        if (!NeedsLesserArtifact(row)) return SynthesisPage::MakeRequest(row);
        return {.tmplId = row.id(), .hasArtifact = 1, .tag = "equip", .equipId = chosen};
    }
};

const ViewClass equipShopArtifactView{"bag.uiequipshopartifact",
                                      {.layout = "ui/treasure/treasure_artifactsynthesis.csb"},
                                      Make<UIEquipShopArtifact>};

}  // namespace
