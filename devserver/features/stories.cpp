// Stories that wait for the right moment on the player's screen. The client shows them
// there and deletes their rows.
#include "devserver/economy.h"
#include "devserver/features/tasks.h"
#include "devserver/features/wartutorial.h"
#include "record/city.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"

namespace dev {
namespace {

// Kinds of "lsTempData".
enum TempDataKind : int64_t { OfHolyCities = 3, OfRaids = 4, Reminder = 5, Told = 8 };
constexpr int64_t holyCities = 40002, raids = 40012, countryCalls = 1, giftWaits = 11;

// Adds the row that lets the client tell a story, but only once for each lord.
void TellOnce(Lord& lord, int64_t story, const record::lsTempData::Fields& row) {
    if (lord.FindOne<record::lsTempData>({.type = Told, .param = story})) return;
    lord.Add<record::lsTempData>({.type = Told, .param = story});
    lord.Add<record::lsTempData>(row);
}

const OnChange news{[](Lord& lord) {
    if (lord.FindOne<record::holycity>())
        TellOnce(lord, holyCities, {.type = OfHolyCities, .param = holyCities, .value = holyCities});
    // This story is told on the war map (`value`) but not at home (`param`), since no
    // castle can be shown there.
    if (lord.FindOne<record::raidtarget>()) TellOnce(lord, raids, {.type = OfRaids, .value = raids});
}};

void RemindOnceADay(Lord& lord, int64_t of) {
    auto& reminded = FindOrAdd<record::lsTempData>(lord, {.type = Told, .param = of});
    if (lord.IsToday(reminded.value())) return;
    reminded.Set({.value = lord.Now()});
    FindOrAdd<record::lsTempData>(lord, {.type = Reminder, .param = of});
}

// Adds the day's reminders at the login: of what the country asks for, then of the day's gift. In the other
// order, the country's reminder would cover what the player opens on the way to the gift. On the first day
// and during the war's tutorial, a tutorial leads the player instead.
const OnLogin morning{[](Lord& lord) {
    if (lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()}) && IsTutorialOver(lord))
        RemindOnceADay(lord, countryCalls);
    if (!lord.IsToday(lord.FindOrThrow<record::player>().createTime())) RemindOnceADay(lord, giftWaits);
}};

}  // namespace

void MarkStoriesShown(Lord& lord) {
    lord.DeleteAll<record::lsTempData>({.type = Reminder});
    for (int64_t story : {holyCities, raids, countryCalls, giftWaits})
        FindOrAdd<record::lsTempData>(lord, {.type = Told, .param = story}).Set({.value = lord.Now()});
}

}  // namespace dev
