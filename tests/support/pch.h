// What most tests of the client include, compiled once. Only headers that seldom change belong here.
#pragma once
#include "app/controls/pch.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene.h"
