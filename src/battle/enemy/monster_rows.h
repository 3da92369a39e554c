#pragma once
// What monsters have of their row, whoever they fight for.

#include <vector>

#include "assets/tables/battle_sheets.h"
#include "engine/model/renderer.h"

class AniEvent;
class Unit;

// Its model in the row's colours; `meshes` are those that take them, none means all.
void SetMonsterTexture(const sheets::Monster::Param& row, const std::vector<Ref<Renderer>>& meshes,
                       const AniEvent* aniEvent);

// The options that a stage gives to all its monsters; nothing for a group below 1.
void AddStageOptions(const std::vector<Ref<Unit>>& monsters, int32_t stageBOSetGroupId);
