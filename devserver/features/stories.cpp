// Stories that wait for their moment on the lord's screen: his client opens them there and takes their rows away.
#include "devserver/economy.h"
#include "devserver/features/tasks.h"
#include "devserver/features/warlessons.h"

namespace dev {
namespace {

enum Waiting : int64_t { OfHolyCities = 3, OfRaids = 4, Reminder = 5, Told = 8 };  // kinds of "lsTempData"
constexpr int64_t holyCities = 40002, raids = 40012, countryCalls = 1, giftWaits = 11;

// Only once in his life.
void TellOnce(Lord& lord, int64_t story, const Fields& row) {
    if (lord.One("lsTempData", {{"type", Told}, {"param", story}})) return;
    lord.Add("lsTempData", {{"type", Told}, {"param", story}});
    lord.Add("lsTempData", row);
}

const OnChange news{[](Lord& lord) {
    if (lord.One("holycity")) TellOnce(lord, holyCities, {{"type", OfHolyCities}, {"param", holyCities}, {"value", holyCities}});
    if (lord.One("raidtarget")) TellOnce(lord, raids, {{"type", OfRaids}, {"value", raids}});  // not at home, where no castle can be shown
}};

void RemindOnceADay(Lord& lord, int64_t of) {
    Row& reminded = OneOrNew(lord, "lsTempData", {{"type", Told}, {"param", of}});
    if (lord.IsToday(reminded.Int("value"))) return;
    reminded.Set("value", lord.Now());
    OneOrNew(lord, "lsTempData", {{"type", Reminder}, {"param", of}});
}

// When he comes. What his country has for him in a season is told first: behind the hand to the day's gift it would lie over what he opens next.
// His first day and the king's lessons lead by themselves.
const OnLogin morning{[](Lord& lord) {
    if (lord.One("warjoiner", {{"warPlayerId", lord.playerId()}}) && AreLessonsOver(lord)) RemindOnceADay(lord, countryCalls);
    if (!lord.IsToday(lord.Must("player").Int("createTime"))) RemindOnceADay(lord, giftWaits);
}};

}  // namespace

void KnowStories(Lord& lord) {
    lord.DeleteAll("lsTempData", {{"type", Reminder}});
    for (int64_t story : {holyCities, raids, countryCalls, giftWaits})
        OneOrNew(lord, "lsTempData", {{"type", Told}, {"param", story}}).Set("value", lord.Now());
}

}  // namespace dev
