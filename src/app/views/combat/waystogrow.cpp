#include "app/views/combat/waystogrow.h"

#include <algorithm>
#include <cmath>

#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/models/steplists.h"
#include "app/views/soldier/soldierentry.h"
#include "rules/army/forcescores.h"
#include "rules/army/teammgr.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"

namespace {

void PutRecommendedFirst(std::vector<WayToGrow>& ways) {
    std::stable_partition(ways.begin(), ways.end(), [](const WayToGrow& way) { return way.recommended; });
}

enum Gain { soldierLevels = 1, soldierStars = 2 };  // of the table's `valueType`

// The barracks let no soldiers go further.
bool IsExhausted(const WayToGrow& way) {
    const int64_t gain = way.row.Int("valueType");
    if (gain != soldierLevels && gain != soldierStars) return false;
    return std::ranges::none_of(Soldiers().GetAllSoldiers(), [gain](const RecordPtr& type) {
        return gain == soldierLevels ? AllowsLevel(type->Int("level") + 1)
                                     : AllowsStar(type->Int("star") + 1);
    });
}

// Whoever fell is replaced first: from the reserve, or by recruits.
std::optional<WayToGrow> WayToRefill() {
    constexpr int training = 7, filling = 8;
    const TeamManager::FillPlan plan = Teams().PlanAutoAdd(Teams().GetAllTeams());
    if (plan.fills.empty() && plan.outcome != Formation::Outcome::Lacking) return {};
    const bool canFill = !plan.fills.empty();
    const char* screen = canFill ? "team.uiteam" : "soldier.uisoldierlist";
    const auto enter = script::Table::New({{"type", 1}, {"param", script::Table::List({screen})}});
    return WayToGrow{canFill ? filling : training, script::Table::List({enter}), true};
}

}  // namespace

std::vector<WayToGrow> FindWaysToGrow(const char* kind, const script::Table& own,
                                      const script::Table& enemy) {
    const script::Table rows = Config("combat/strong");
    const RecordPtr player = OneRecord("player");
    const int64_t level = player ? player->Int("level") : 0;
    std::vector<WayToGrow> ways;
    for (int number = 1; number <= rows.Length(); ++number) {
        const script::Table row = rows.Sub(number);
        if (row.Int(kind) != 1 || level < row.Int("level")) continue;
        if (const script::Function isHidden = row.Func("notVisible"); isHidden && isHidden().Truth())
            continue;
        const int value = static_cast<int>(row.Int("valueType"));
        ways.push_back({number, row, !own[value].IsNil() && own.Number(value) < enemy.Number(value)});
    }
    PutRecommendedFirst(ways);
    return ways;
}

std::vector<WayToGrow> FindWaysToBeat(const script::Table& ownTeam, const script::Table& enemyTeam) {
    const ForceScores ours = GetForceScores(ownTeam), theirs = GetForceScores(enemyTeam);
    script::Table own = script::Table::New(), enemy = script::Table::New();
    for (size_t force = 0; force < FORCE_COUNT; ++force) {
        const ForceShares shares = CompareForce(ours[force], theirs[force]);
        own.Append(std::floor(shares.own * 100));
        enemy.Append(std::floor(shares.enemy * 100));
    }
    std::vector<WayToGrow> ways = FindWaysToGrow("isSoldier", own, enemy),
                           heroes = FindWaysToGrow("isHero", own, enemy);
    ways.insert(ways.end(), heroes.begin(), heroes.end());
    std::erase_if(ways, IsExhausted);
    PutRecommendedFirst(ways);
    if (const std::optional<WayToGrow> refill = WayToRefill()) {
        std::erase_if(ways, [&](const WayToGrow& way) { return way.number == refill->number; });
        ways.insert(ways.begin(), *refill);
    }
    return ways;
}

void BindWay(engine::Button& button, const WayToGrow& way) {
    const script::Function notOpen = way.row.Func("notOpen");
    if (const script::Value refusal = notOpen ? notOpen() : script::Value(); !refusal.IsNil()) {
        GrayNode(button, true);
        const script::Table filled = refusal.AsTable();
        const std::string text =
            filled ? GetDesc(filled.Text(1), GetDesc(filled.Text(2))) : GetDesc(refusal.Text());
        button.OnClick([text] { FloatMsg(text, false); });
    } else {
        button.OnClick([row = way.row] { Steps().DoTaskTmplGoTo(row); });
    }
}
