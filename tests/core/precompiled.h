#pragma once
// What nearly every test needs that knows no account.

#include <gtest/gtest.h>

#include "core/precompiled.h"
