// Headers that most tests of the client include, precompiled. Add only headers that seldom change.
#pragma once
#include "app/controls/pch.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene.h"
