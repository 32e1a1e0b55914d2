#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/recordwait.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "config/lands.h"
#include "engine/button.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/economy/currencytypes.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {

// Shown when the player holds the maximum number of resource fields: one of the poorest can be replaced by
// the new one.
class UIResSelectMineral final : public ViewBase {
    struct Offer : Scope {
        Member<Node> ndBuildIcon{*this, "ndBuildIcon"};
        Member<Text> resName{*this, "resName"}, lbYield{*this, "lbYield"};
        Member<Button> btnReplace{*this, "btnReplace"};
    };
    Member<Node> ndBuildIcon{*this, "ndBuildIcon"}, ndYield{*this, "ndYield"};
    Maybe<Text> lbName{*this, "lbName"};
    Member<Text> lbYield{*this, "lbYield"};
    Member<Button> btnClose{*this, "btnClose"}, btnShow{*this, "btnShow"};
    Members<Offer> resNode{*this, "resNode"};

    void onCreate(CallArgs args) override {  // args: id of the building to take
        const int64_t wanted = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(wanted);
        if (!building) return CloseSecondaryView(*this);
        lbName->SetText(building.name());
        SetLocalString(*lbYield, HourlyYield(building));
        const config::field point = ResPoints().GetResPointTmpl(building.param());
        if (point.yield() >= 1) SetIcon(*ndYield, CurrencyIcon(point.yieldType()));
        ShowBuildingPicture(*ndBuildIcon, wanted);
        UpdateComponent(*this, "tmpl", MergeInfo({building, point}));
        if (const auto record = OneRecord<record::building>({.tmplId = wanted}))
            UpdateComponent(*this, "data", record);
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        BindFeature(*btnShow, "worldmap.ui.uimapresource");
        for (int kind = 1; kind <= resNode.Count(); ++kind) Show(resNode[kind], kind, wanted);
    }

    void Show(Offer& offer, int kind, int64_t wanted) {
        config::landplace poorest;
        for (const config::landplace& held : Buildings().GetResBuildingTmplList(kind)) {
            if (!Buildings().IsBuildingOccupied(held.id()) || held.id() == wanted || HourlyYield(held) <= 0)
                continue;
            if (!poorest || HourlyYield(held) < HourlyYield(poorest)) poorest = held;
        }
        offer.Root().SetVisible(static_cast<bool>(poorest));
        if (!poorest) return;
        SetIcon(*offer.ndBuildIcon, CurrencyIcon(kind + 1));
        offer.resName->SetText(poorest.name());
        SetLocalString(*offer.lbYield, HourlyYield(poorest));
        offer.btnReplace->OnClick([this, wanted, given = poorest.id()] {
            if (IsHastyTap()) return;
            const auto follows = [wanted] {
                return Combats().waitStartField || Buildings().IsBuildingOccupied(wanted);
            };
            const auto close = WeakCallback([this] {
                // If `waitStartField` is set, the guards of the wanted field must be beaten first.
                if (!Combats().waitStartField) FloatMsg("替换成功", true);
                CloseSecondaryView(*this);
            });
            AskServer(*this, request::Building_ReplaceOccupy{.buildId = wanted, .givenUp = given},
                      [follows, close] { AwaitRecords(follows, close, WaitMode::PlayerWaits); });
        });
    }
};

const ViewClass resSelectMineralView{"worldmap.ui.uiresselectmineral",
                                     {.layout = "ui/worldmap/hero_select_minerals.csb", .popup = true},
                                     Make<UIResSelectMineral>};

}  // namespace
