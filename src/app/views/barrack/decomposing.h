// Sends the request that turns barrack items into soldierium. Asks for no confirmation.
#pragma once
#include "base/kept.h"
#include "message/camp.h"

void DecomposeItems(const request::Home_BarrackDecompose& request, Kept<void()> done = nullptr);
