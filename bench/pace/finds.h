// What somebody who comes for ten minutes finds to do: names for docs/pace.md, "Ten minutes". Empty: nothing of the kind. They read his records.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "devserver/server.h"

namespace pace {

std::string FightHeMayLose(dev::Lord& lord);  // neither easy nor hopeless, by its forecast
std::string PlaceToWin(
    dev::Lord& lord,
    const std::vector<int64_t>& teams);  // another lord's castle, or a city that his teams would take
std::set<int64_t> LessonsOpen(dev::Lord& lord);  // the lessons' cities that a tap opens and that aren't his

// What his tasks ask him to raise, and first what that waits for.
std::vector<int64_t> BuildingsAskedFor(dev::Lord& lord);
// What will be dearest of what he can pay within some days, but not yet. Yields: of a day, by currency.
std::string WorthSavingFor(const std::vector<int64_t>& buildings,
                           const std::function<double(int64_t currency)>& yields);

}  // namespace pace
