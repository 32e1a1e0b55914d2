#pragma once

bool CheckTavern(int style, int amount);  // tells the player what is missing if it returns false
