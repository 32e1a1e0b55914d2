#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/timeutil.h"
#include "engine/button.h"
#include "rules/economy/forgemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Lists the next periods with a forging bonus.
class UIEquipMakeUp final : public ViewBase {
    struct Period : Scope {
        Member<engine::Text> lbDesc{*this, "lbDesc"}, lbTime{*this, "lbTime"};
    };
    Members<Period> period{*this, "period"};
    Member<Widget> btClose{*this, "btClose"};

    void onCreate(CallArgs) override {
        Refresh();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        std::vector<ForgeManager::UpcomingBonus> coming =
            Forge().getNextUp(static_cast<size_t>(period.Count()));
        size_t index = 0;
        for (Period& panel : period) {
            panel.Root().SetVisible(index < coming.size());
            if (index >= coming.size()) continue;
            const ForgeManager::UpcomingBonus& next = coming[index++];
            DayTime day = GetYMDT(next.startTime);
            SetLocalString(*panel.lbDesc, ApplyDesc(GetDesc(next.tmpl.name())));
            SetLocalString(*panel.lbTime, day.month, day.day, std::to_string(next.tmpl.from()) + ":00",
                           std::to_string(next.tmpl.to()) + ":00");
        }
    }
};

const ViewClass equipMakeUpView{
    "bag.uiequipmakeup", {.layout = "ui/treasure/treasure_make_up.csb", .popup = true}, Make<UIEquipMakeUp>};

}  // namespace
