// What somebody who comes for ten minutes finds to do: names for docs/pace.md, "Ten minutes". Empty: nothing of the kind. They read his records.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "devserver/server.h"

namespace pace {

std::vector<const dev::Row*> CitiesToAttack(dev::Lord& lord);  // also of the lessons, as long as these run
std::string FightHeMayLose(dev::Lord& lord,
                           const std::vector<int64_t>& teams);  // neither easy nor hopeless, by its forecast
std::string PlaceToWin(dev::Lord& lord,
                       const std::vector<int64_t>& teams);  // another lord's castle, or a city

std::vector<script::Table> TasksInList(dev::Lord& lord);  // that he hasn't done
std::vector<script::Table> TaskOnBar();  // none while a reward waits
std::vector<int64_t> NamedBy(const script::Table& task,
                             const char* tag);  // which records of that kind it asks for
// What they ask him to raise, and first what that waits for.
std::vector<int64_t> BuildingsAskedFor(const std::vector<script::Table>& tasks);
// The dearest that may begin, if what it costs or what is missing takes hours to earn, and no more than some days. Yields: of a day, by currency.
std::string WorthSavingFor(const std::vector<int64_t>& buildings,
                           const std::function<double(int64_t currency)>& yields);

}  // namespace pace
