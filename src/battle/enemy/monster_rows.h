#pragma once
// What monsters have of their row, whoever they fight for.

#include <vector>

#include "assets/tables/battle_sheets.h"
#include "engine/model/renderer.h"

class AniEvent;

// Its model in the row's colours; `meshes` are those that take them, none means all.
void SetMonsterTexture(const sheets::Monster::Param& row, const std::vector<Ref<Renderer>>& meshes,
                       const AniEvent* aniEvent);
