// A unit's behaviour tree, and the minions that it has summoned.

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/BTBase.h"
#include "battle/player/PlayerMinion.h"
#include "battle/world/World.h"
#include "engine/math/random.h"

// --- Behaviour trees

void Unit::AddAIController(const std::string& aiFileName) {
  // Only the first tree is loaded: with AI already set, a later call changes nothing, even for
  // another file name.
  if (aiFileName.empty() || AI) return;
  AI = object()->add<BTBase>();
  AI->LoadBT(aiFileName);
}

// A tree needs actions to choose from, so one without them is neither started nor stopped.
static bool hasMind(const Unit& unit) {
  return unit.AI && unit.actionSystem && !unit.actionSystem->HasNoAction();
}

bool Unit::StartBT() {
  const World* world = World::Instance();
  // Without a World the tree may start; an ended or paused one refuses it.
  if (!hasMind(*this) || (world && (world->IsEndGame || world->IsPause))) return false;
  AI->StartBT();
  if (child) child->StartBT();
  return true;
}

bool Unit::StopBT() {
  if (!hasMind(*this)) return false;
  AI->StopBT();
  if (child) child->StopBT();
  return true;
}

void Unit::ResetBT() {
  if (!hasMind(*this)) return;
  StopBT();
  // Refused while the world is paused or over, so a reset at that time leaves the tree stopped.
  StartBT();
  if (child) child->ResetBT();
}

// --- Minions

static void dismiss(PlayerMinion& minion) {
  minion.StopBT();
  minion.Deactivate();
}

void Unit::AddPlayerMinion(PlayerMinion* minion) { mListMinion.emplace_back(minion); }

std::vector<Ref<PlayerMinion>> Unit::GetAllActiveMinion() const {
  std::vector<Ref<PlayerMinion>> active;
  for (const Ref<PlayerMinion>& minion : mListMinion)
    if (minion && minion->IsActivate()) active.push_back(minion);
  return active;
}

void Unit::DeactivateAllPlayerMinion() {
  // Walks over a copy, so that the loop stays valid if dismissing a minion changes mListMinion.
  for (const Ref<PlayerMinion>& minion : std::vector(mListMinion))
    if (minion) dismiss(*minion);
}

void Unit::DeactivatePlayerMinionByIds(const std::vector<int32_t>& ids) {
  for (const Ref<PlayerMinion>& minion : std::vector(mListMinion))
    if (minion && std::find(ids.begin(), ids.end(), minion->tableId) != ids.end()) dismiss(*minion);
}

PlayerMinion* Unit::GetMinionOrNullByIds(const std::vector<int32_t>& ids) const {
  if (ids.empty()) return nullptr;
  // Draws one id first and then takes the first minion that has it, active or not. If none has it
  // the result is null, even when minions with the other ids exist.
  const int32_t id = ids[static_cast<size_t>(random::below(0, static_cast<int32_t>(ids.size())))];
  for (const Ref<PlayerMinion>& minion : mListMinion)
    if (minion && minion->tableId == id) return minion;
  return nullptr;
}
