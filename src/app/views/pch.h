// Precompiled header for views. It is separate because the tests' build compiles views without the optimiser.
#pragma once
#include "app/controls/pch.h"
