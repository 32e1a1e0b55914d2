// The same for views, which the tests' build compiles without the optimiser.
#pragma once
#include "app/controls/pch.h"
