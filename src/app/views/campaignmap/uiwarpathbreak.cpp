// A closed barrier on a road of the war map: "campaignmap.uiwarpathbreak".
#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "record/warmap.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

class UIWarPathBreak final : public UICampaignCity {
    Size size;
    Vec2 offset;  // from the panel's corner to the middle of the picture

    void onCreate(CallArgs args) override {
        uiWarMap = args.GetOrThrow<CampaignMap>(1, "the war map").get();
        AddPressFeedback(*lyIcon);
        lyIcon->SetSwallowTouches(false);
        lyIcon->OnClick([this] {
            if (ConsumeTap()) onTouch();
        });
    }

    void onUpdate(const WarPlace& place) override {
        cityConfig = &place;
        SetVisible(true);
        const config::barrier& row = place.barrier->row;
        constexpr double usual = 80;  // default size, large enough for a finger
        size = {static_cast<float>(std::max(1., row.iconWidth(usual))),
                static_cast<float>(std::max(1., row.iconHeight(usual)))};
        offset = {static_cast<float>(row.iconOffsetX(size.width / 2)),
                  static_cast<float>(row.iconOffsetY(size.height / 2))};
        SetSkeletonAnima(*ndIcon, "skeleton/war/" + row.icon(), "idle");
        lyIcon->SetSize(size);
        lyIcon->SetAnchor({offset.x / size.width, offset.y / size.height});
        ndIcon->SetPosition(offset);
    }

    ViewPtr onTouch() override {
        if (!cityConfig || OneRecord<record::warpathbreak>({.pathKey = cityConfig->id})) return nullptr;
        const bool isRight = ToWorld({}).x > TheEngine().VisibleSize().width / 2;
        const auto hint =
            AppStatic->createViewAs<HintBase>("war.uihintwarpathbreak", cityConfig->barrier->row);
        hint->ShowHint(ToWorld({isRight ? -offset.x : size.width - offset.x, size.height / 2 - offset.y}),
                       isRight ? HintSide::Left : HintSide::Right);
        return nullptr;
    }

    void UpdateScale(float cameraScale) override { SetScale(MarkerScale(cameraScale)); }
};

const ViewClass warPathBreakView{"campaignmap.uiwarpathbreak",
                                 {.layout = "ui/campaign_battle/nation/pathbreak.csb"},
                                 Make<UIWarPathBreak>};

}  // namespace
