#pragma once
// What nearly every file of the game needs: the account and what screens are made of. A header that stands
// here costs the files behind it nothing, but when it changes all of them are compiled anew.

#include "core/AppMgr.h"
#include "core/FComponent.h"
#include "core/FLocalizeString.h"
#include "engine/precompiled.h"
#include "state/GameInfo.h"
