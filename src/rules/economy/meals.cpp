#include "rules/economy/meals.h"

#include "config/activities.h"
#include "config/season.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/livenessmgr.h"

void Meals::Load() {
    for (const config::meal& row : Config<config::meal>().Rows())
        windows_.push_back({row.from(), row.to(), row.actpoint(), row.desc()});
    dinner_ = FirstRow(Config<config::dinner>());
}

namespace {

constexpr int64_t hour = 3600;

// True if the player can take the window's action points. The player's last meal must be longer ago than the
// window lasts, even if the next window begins earlier.
bool CanTakeMeal(const Meals::Window& window) {
    return !IsInFuture(PlayerRecord()->acpointGetTime() + (window.to - window.from) * hour + 1);
}

}  // namespace

const Meals::Window* Meals::CurrentWindow() const {
    const int hour = ServerDate().hour;
    const Window* current = nullptr;
    for (const Window& window : windows_)
        if (window.from <= hour && hour < window.to &&
            (!current || CanTakeMeal(window) || !CanTakeMeal(*current)))
            current = &window;
    return current;
}

Meals::Offer Meals::ActionPointOffer() const {
    const Window* window = CurrentWindow();
    if (!window) return Offer::Closed;
    return CanTakeMeal(*window) ? Offer::Open : Offer::Taken;
}

double Meals::DinnerFood(int64_t level) const {
    const script::Function food = dinner_.food();
    return food ? food.TryCall(level).Number() : 0;
}

int64_t Meals::ReturnHasDinnerTime() {
    auto dinner = OneRecord<record::activitydinner>();
    return dinner && IsToday(dinner->refreshTime()) ? dinner->getTimes() : 0;
}

void Meals::SetHourBegun(bool has) { hourOverride_ = HourOverride{ServerTime() / hour, has}; }

bool Meals::HasHourBegunSinceLogin() const {
    if (hourOverride_ && hourOverride_->hour == ServerTime() / hour) return hourOverride_->hasBegun;
    auto dinner = OneRecord<record::activitydinner>();
    int64_t login = dinner ? dinner->loginTime() : 0;
    const int now = ServerDate().hour;
    return login != 0 && now != SyncTimer.GetLocalDate(login).hour && now >= dinner_.fromhour() &&
           now <= dinner_.tohour();
}

// True if the player may take another dinner. The server sends the number of dinners with a delay, so a full
// hour that has begun since the login already counts as one.
bool Meals::HasDinnerChance() const {
    auto dinner = OneRecord<record::activitydinner>();
    return dinner && (dinner->times() > 0 || HasHourBegunSinceLogin());
}

bool Meals::CanTakeDinner() const { return HasDinnerChance() && ReturnHasDinnerTime() < dinner_.gettimes(); }

bool Meals::IsAllowanceTime() {
    std::vector<double> starts = LogicGlobalDef.List("FoodAllowanceTime").Numbers();
    return std::any_of(starts.begin(), starts.end(), [](double start) {
        const int64_t begin = TodayAt(0) + static_cast<int64_t>(start);
        return !IsInFuture(begin) && IsInFuture(begin + LogicGlobalDef.Int("FoodAllowanceTakeTime") + 1);
    });
}

bool Meals::IsAllowanceDot() {
    auto allowance = OneRecord<record::foodallowance>();
    if (!allowance || allowance->rwdType() == 0 || !LivenessMgr::Season() || !IsAllowanceTime()) return false;
    auto player = OneRecord<record::foodallowanceplayer>({.warPlayerId = PlayerId()});
    return !player || player->takeTime() < allowance->endTime() - LogicGlobalDef.Int("FoodAllowanceTakeTime");
}

Drop Meals::Allowance() {
    auto allowance = OneRecord<record::foodallowance>();
    return allowance ? Drop(allowance->rwdType(), allowance->rwdParam(), allowance->rwdAmount()) : Drop();
}
