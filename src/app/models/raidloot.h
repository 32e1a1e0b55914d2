#pragma once

void ShowRaidLoot();  // what the teams of a won raid have just brought home
