// Finds things to do for a player who comes for ten minutes (docs/pace.md, "Ten minutes"). The functions read
// the player's records. An empty result means that there is nothing of that kind.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "config/names/tasks.h"
#include "devserver/server.h"
#include "record/names/warmap.h"

namespace pace {

// The cities that the player can attack now; during the tutorial, those of the tutorial.
std::vector<const record::warcity*> CitiesToAttack(dev::Lord& lord);
// The name of a place whose guards the forecast calls neither easy nor hopeless.
std::string FightHeMayLose(dev::Lord& lord, const std::vector<int64_t>& teams);
// The name of another player's castle, or of a city, that the teams can take.
std::string PlaceToWin(dev::Lord& lord, const std::vector<int64_t>& teams);

std::vector<config::task> TasksInList(dev::Lord& lord);  // unfinished tasks
std::vector<config::task> TaskOnBar();  // empty while a reward can be claimed
// The ids of the records of this kind that the task asks for.
std::vector<int64_t> TemplatesNamedBy(const config::task& task, const char* tag);
// The buildings that the tasks ask for. Each is preceded by the building that it needs first.
std::vector<int64_t> BuildingsAskedFor(const std::vector<config::task>& tasks);
// The most expensive building that can be started, if its price or the missing part takes hours to earn, but
// no more than a few days. `yields` returns the income per day.
std::string BuildingToSaveFor(const std::vector<int64_t>& buildings,
                              const std::function<double(int64_t currency)>& yields);

}  // namespace pace
