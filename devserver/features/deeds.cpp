#include "devserver/features/deeds.h"

#include "devserver/features/warseason.h"
#include "rules/tables/config.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

// ---- liveness

void Enliven(Lord& lord, const std::string& deed, int64_t amount) {
    for (const script::Entry& entry : Config("liveness/livenessdeed").Entries()) {
        const script::Table row = entry.value.AsTable();
        if (row.Text("deed") != deed) continue;
        Row& liveness = OneOrNew(lord, "liveness", {{"livPlayerId", lord.playerId()}});
        Row& today = OneOrNew(lord, "livenessdeed", {{"livenessId", liveness.id()}, {"kind", row.Text("kind")}});
        const int64_t points = std::min(amount * row.Int("points"), row.Int("most") - today.Int("points"));
        if (points <= 0) continue;
        today.Add("points", points);
        liveness.Add("liveValue", points);
    }
}

// ---- the season's tasks

template <class Value>  // what it is now, by the task's row
void GoOn(World& world, const char* tag, const std::string& deed, Value value) {
    for (Row* task : world.All(tag)) {
        const script::Table tmpl = War().GetWarTaskTmpl(task->Int("tmplId"));
        if (tmpl.Text("deed") == deed) task->Set("value", std::max(task->Int("value"), std::min(tmpl.Int("parama"), value(*task))));
    }
}

}  // namespace

void Did(Lord& lord, const std::string& deed, int64_t amount, int64_t) {
    if (!lord.One("warjoiner", {{"warPlayerId", lord.playerId()}})) return;
    ReadsFrom his(lord);
    Enliven(lord, deed, amount);
    const auto more = [amount](const Row& task) { return task.Int("value") + amount; };
    GoOn(lord, "warPlyTask", deed, more);
    if (deed == "win" || deed == "lose") GoOn(lord, "warPlyTask", "battle", more);
}

void Devote(Lord& lord, int64_t amount, int64_t) { Give(lord, {{DROP_TYPE::WarDevote, 0, static_cast<double>(amount)}}); }

void CountryTook(World& season, int64_t country, int64_t) {
    const int64_t id = *season.RoomOf(Room::Season);
    World its(season.realm(), {Room::OfCountry(id, country)});
    GoOn(its, "warCountryTask", "city", [](const Row& task) { return task.Int("value") + 1; });
    for (const Row* task : its.All("warCountryTask", {{"completeCountryId", 0}})) {
        if (task->Int("value") < War().GetWarTaskTmpl(task->Int("tmplId")).Int("parama")) continue;
        const Fields same{{"tmplId", task->Int("tmplId")}};
        for (const Row* other : season.All("warcountry"))  // all know who was first
            for (Row* known : World(season.realm(), {Room::OfCountry(id, other->Int("countryId"))}).All("warCountryTask", same))
                known->Set("completeCountryId", country);
    }
}

}  // namespace dev
