// Precompiled header for views. It isn't shared with other folders because the tests' build compiles views
// without the optimiser.
#pragma once
#include "app/controls/pch.h"
