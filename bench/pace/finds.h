// What a player who comes for ten minutes finds to do: names for docs/pace.md, "Ten minutes". An empty result
// means that there is nothing of that kind. The functions read the player's records.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "devserver/server.h"

namespace pace {

// Includes cities of the tutorial while it runs.
std::vector<const dev::Row*> CitiesToAttack(dev::Lord& lord);
// A fight that the forecast calls neither easy nor hopeless.
std::string FightHeMayLose(dev::Lord& lord, const std::vector<int64_t>& teams);
// Another player's castle, or a city.
std::string PlaceToWin(dev::Lord& lord, const std::vector<int64_t>& teams);

std::vector<script::Table> TasksInList(dev::Lord& lord);  // unfinished tasks
std::vector<script::Table> TaskOnBar();  // empty while a reward can be claimed
// The ids of the records of this kind that the task asks for.
std::vector<int64_t> NamedBy(const script::Table& task, const char* tag);
// The buildings that the tasks ask for. Each is preceded by the building that it needs first.
std::vector<int64_t> BuildingsAskedFor(const std::vector<script::Table>& tasks);
// The most expensive building that can be started, if its price or the missing part takes hours to earn, but
// no more than a few days. `yields` returns the income per day.
std::string WorthSavingFor(const std::vector<int64_t>& buildings,
                           const std::function<double(int64_t currency)>& yields);

}  // namespace pace
