#pragma once
// What every file of the game starts from: the engine's objects and its everyday helpers, by their short
// names.

#include "engine/base/log.h"
#include "engine/math/math.h"
#include "engine/object/component.h"
#include "engine/object/scenes.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/time/time.h"

using namespace engine;
