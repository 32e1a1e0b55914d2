// Requests for works of the home city.
#pragma once
#include <cstdint>
#include <functional>

// Starts a building's next step, or ends its running work at once. Slot 0: the server chooses. `done` when
// the server agreed.
void StartBuilding(int64_t building, int64_t slot = 0, std::function<void()> done = nullptr);
void FinishBuilding(int64_t building, int64_t slot = 0, std::function<void()> done = nullptr);
