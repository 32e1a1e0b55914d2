#pragma once

bool CheckTavern(int style, int amount);  // else the player is told what is missing
