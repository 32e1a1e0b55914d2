#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/timeutil.h"
#include "engine/text.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

namespace {

// Shows when the team loses its next point of tiredness.
class HintTeamTired final : public HintBase {
    Member<engine::Text> lbTiredTime{*this, "lbTiredTime"};

    void onCreate(CallArgs args) override {  // args: team
        int64_t end = args[0]["tiredTime"].Int(),
                each = std::max<int64_t>(1, LogicGlobalDef.Int("War_TiredReduceTime"));
        auto next = [each](int64_t left) { return std::to_string(left > 0 ? (left - 1) % each + 1 : 0); };
        SetTimeCountDown(*lbTiredTime, next, end);
    }
};

const ViewClass hintTeamTiredView{
    "team.hintteamtired", {.layout = "ui/troops/hint_troops.csb"}, Make<HintTeamTired>};

}  // namespace
