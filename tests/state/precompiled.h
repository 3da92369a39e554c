#pragma once
// What nearly every test of the game needs.

#include <gtest/gtest.h>

#include "state/precompiled.h"
