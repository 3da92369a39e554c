#pragma once
// What a character's new levels have opened: skills to learn, and places for skills, cards and a weapon. Each
// is told in a notice that leads there.

#include "state/records/characters.h"

void NoticeNewLevels(const CharData& character, int32_t before, int32_t after);
