#pragma once
// What nearly every file of core, assets and net needs.

#include "core/FComponent.h"
#include "engine/precompiled.h"
