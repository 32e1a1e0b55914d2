#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/wartutorialsteps.h"
#include "base/mismatch.h"
#include "engine/button.h"
#include "engine/skeleton.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

namespace {

// The countries of the season introduce themselves, the player's own last.
class UIWarPlay final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};
    Member<engine::Node> bg3{*this, "bg3"}, bg6{*this, "bg6"};
    bool hasEnded = false;

    void onCreate(CallArgs args) override {  // args: number of countries in the season
        static constexpr const char* codes[] = {"ASD", "KDY", "LWL", "GRM", "FLL", "STT"};
        const auto country = static_cast<size_t>(War().CountryId());
        if (country < 1 || country > std::size(codes))
            throw base::Mismatch("there is no introduction for country %d", country);
        const bool hasSix = args[0].Int() == 6;
        bg3->SetVisible(!hasSix);
        bg6->SetVisible(hasSix);
        engine::Node& ground = hasSix ? *bg6 : *bg3;
        const auto show =
            SetSimpleSkeleton(ground, hasSix ? "skeleton/war/warplay" : "skeleton/war/warplay3");
        show->SetPosition(ground.GetSize().width / 2, ground.GetSize().height / 2);
        show->SetCompleteHandler([this](const engine::SkeletonEvent&) { hasEnded = true; });
        show->Queue(codes[country - 1]);
        btClose->OnClick([this] {
            if (!hasEnded) return;
            TutorialSteps().watchOver();
            CloseSecondaryView(*this);
        });
        HoldScreen(*this);
        OpenSecondaryView(*this, {.z = 5});
    }
};

const ViewClass warPlayView{"war.uiwarplay", {.layout = "ui/warplay.csb", .popup = true}, Make<UIWarPlay>};

}  // namespace
