/*
 * Runs a level as two counters, one for the area and one for the wave in it. Entering an area
 * raises the first, and onFrame raises the second when a wave is over; when no wave is left, the
 * area is opened and the player is led to the next. Init must come first, since it cleans the area
 * list that the other methods walk without checks and makes the enemies beforehand. Progress is
 * saved at each wave and each way on, and Continue sets the same counters from it. The remaining
 * methods answer where the fight is and where the way leads.
 */
#include "battle/world/BattleAreaManager.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/monster_rows.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/scenery/EnvObject.h"
#include "battle/scenery/OtherObject.h"
#include "battle/world/BattleArea.h"
#include "battle/world/BattleSpawnGroup.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/PortalEntry.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/geometry.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/store/settings.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BattleAreaManager)

// --- Set-up

void BattleAreaManager::Init() {
  Super::Init();
  WaitForSpawn = true;
  NotifyOnce_ = false;
  // Other methods use the entries of this list without asking for null, so the empty ones go
  // first. This also settles the indices: the saved area number counts in the shortened list.
  std::erase_if(kBattleAreaList, [](const BattleArea* area) { return !area; });
  for (BattleArea* area : kBattleAreaList) {
    for (EnvObject* thing : area->EnvObjects) {
      if (!thing) continue;
      thing->Init(-1, eCharacterType::Other, "");
      thing->Activate();
    }
    area->object()->setActive(false);
    for (Barricade* barricade : {area->kEnterBarricade.get(), area->kExitBarricade.get()})
      if (barricade) barricade->object()->setActive(false);
  }
  // Of the areas just hidden, the first is switched on here if it has no path effect or its effect
  // is on. In a fresh run the later ones wait for LeadOn.
  if (BattleArea* first = GetBattleArea(0)) first->OnBattleArea();
  // Only now, since it shows the light on the way to the first one again.
  for (size_t i = 0; i < kBattleAreaList.size(); ++i) kBattleAreaList[i]->Init(this, static_cast<int32_t>(i));
  MakeDefended();
  MakeEnemies();
}

void BattleAreaManager::MakeDefended() {
  if (DefenceObjTableId < 1) return;
  const auto* row = account().GetMonsterData(DefenceObjTableId);
  auto* defended =
      row ? ResourceMgr::CreateFromAssetBundle<OtherObject>("unit", "Unit/" + row->ModelPb) : nullptr;
  // A missing row and a missing model both end here. otherObject then isn't set, and the level
  // goes on without anybody to defend.
  if (!defended) return log::error("There is nobody {0} to be defended", DefenceObjTableId);
  otherObject = defended;
  defended->Init(row->ID, eCharacterType::Other, "");
  if (DefenceObjStartPos)
    defended->SetInitialPosition(DefenceObjStartPos->worldPosition(), DefenceObjStartPos->worldRotation(), 1);
  defended->object()->setActive(true);
}

// Of each kind as many as the fullest area needs. In play none is made any more.
void BattleAreaManager::MakeEnemies() {
  std::vector<std::pair<int32_t, int32_t>> most;  // in the order of their coming: who is first is taken first
  // Finds the count of a kind or appends it with 0. The reference it returns points into the
  // vector, so it holds only until another kind is appended.
  const auto at = [](auto& counts, int32_t id) -> int32_t& {
    const auto known = std::ranges::find(counts, id, &std::pair<int32_t, int32_t>::first);
    return known == counts.end() ? counts.emplace_back(id, 0).second : known->second;
  };
  maxMonsterCountInSpawnGroup = 0;
  for (const BattleArea* area : kBattleAreaList) {
    std::vector<std::pair<int32_t, int32_t>> needed;
    for (const BattleSpawnGroup* group : area->kSpawnGroupList) {
      if (!group) continue;
      maxMonsterCountInSpawnGroup = std::max(maxMonsterCountInSpawnGroup, group->monsterCount);
      for (const auto& [id, count] : group->MonsterInfo()) at(needed, id) += count;
    }
    // Waves of one area add up, areas don't. If one area has kind 7 in waves of 3 and 2 and
    // another has 4 of it, needed is 5 and then 4, most stays at 5, and five are made.
    for (const auto& [id, count] : needed) at(most, id) = std::max(at(most, id), count);
  }
  listEnemy.clear();
  for (const auto& [id, count] : most)
    for (int32_t i = 0; i < count; ++i) CreateEnemy(id);
}

void BattleAreaManager::AddStageBOSet(int32_t stageBOSetGroupId) {
  AddStageOptions(listEnemy, stageBOSetGroupId);
}

int32_t BattleAreaManager::GetEnvObjectCount() const {
  int32_t count = Super::GetEnvObjectCount();
  for (const BattleArea* area : kBattleAreaList) count += static_cast<int32_t>(area->EnvObjects.size());
  return count;
}

void BattleAreaManager::AddEnemy(Unit* enemy) {
  Super::AddEnemy(enemy);
  if (enemy && enemy->grade == Unit::eGrade::Boss && BattlePlayer()) BattlePlayer()->UpdateTargetHp(enemy);
}

// --- A run that goes on

static int32_t saved(const char* key) { return settings::getInt(key, 0); }
static float savedPart(const char* key) { return settings::getFloat(key, 0); }

// None when the level has changed since.
static BattleArea* savedArea(const BattleAreaManager& level) {
  BattleArea* area = level.GetBattleArea(saved("SAVE_STAGE_BATTLE_AREA_ID_"));
  // A saved wave equal to the number of waves is allowed and means that all are beaten: with 3
  // waves, 3 passes and 4 doesn't. The signed size matters, because -1 is saved for an area
  // without waves and must pass as well.
  const bool hasWave = area && saved("SAVE_STAGE_SPAWN_GROUP_ID_") <= std::ssize(area->kSpawnGroupList);
  return hasWave ? area : nullptr;
}

std::optional<BaseEnemyMgr::Place> BattleAreaManager::GetStartPoint() const {
  if (!account().ContinueStage) return Super::GetStartPoint();
  const BattleArea* area = savedArea(*this);
  if (!area) return Super::GetStartPoint();
  Place place{area->object()->worldPosition(), area->object()->worldRotation()};
  // There is no group for -1 or for a wave past the last one. The player then keeps the rotation
  // of the area.
  const BattleSpawnGroup* group = area->GetBattleSpawnGroup(saved("SAVE_STAGE_SPAWN_GROUP_ID_"));
  if (const auto first = group ? group->FirstPlace() : std::nullopt) {
    // The height is dropped so that the player looks level, even at enemies who come from above. A
    // first place straight above or below leaves a zero vector, which has no direction to
    // normalize, hence the check.
    const Vec3 ahead{first->x - place.position.x, 0, first->z - place.position.z};
    if (ahead != Vec3{}) place.rotation = Quat::lookRotation(normalized(ahead));
  }
  return place;
}

void BattleAreaManager::Active() {
  Super::Active();
  // The saved state is put back before the defended one and the player hear that the mission
  // starts.
  if (account().ContinueStage) Continue();
  if (otherObject) otherObject->OnMissionStart();
  if (BattlePlayer()) BattlePlayer()->OnMissionStart();
}

static void restoreCamera(InGameCamera& camera) {
  const auto mode =
      static_cast<eCameraMode>(settings::getInt("SAVE_STAGE_CAMERA_MODE_", toNumber(eCameraMode::DEFAULT)));
  if (mode == eCameraMode::FIXED) {
    // Load has to come first, as the mode is set from what it read. The setting goes in as a copy,
    // so the argument keeps its values even if the call writes to the camera's own field.
    camera.FixedSetting.Load();
    camera.SetFixedMode(sFixedSetting(camera.FixedSetting));
  } else if (mode == eCameraMode::SIDE) {
    camera.SideSetting.Load();
    camera.SetSideMode(sSideSetting(camera.SideSetting));
    if (BattlePlayer()) BattlePlayer()->SetLockAxis(camera.SideSetting.LockAxis);
  } else {
    camera.SetDefaultMode();
  }
}

void BattleAreaManager::Continue() {
  const int32_t areaIndex = saved("SAVE_STAGE_BATTLE_AREA_ID_"), wave = saved("SAVE_STAGE_SPAWN_GROUP_ID_");
  BattleArea* area = savedArea(*this);
  World* world = World::Instance();
  if (!area || !world) return log::error("The level has changed since the stage was left; it begins anew");
  CurBattleAreaIndex = areaIndex;
  // The areas before the saved one are set to their won state, with their waves switched off.
  // savedArea has already proved that areaIndex lies in the list, so the lower ones exist too.
  for (int32_t i = 0; i < areaIndex; ++i) GetBattleArea(i)->Deactivate();
  area->Activate();
  if (world->InGameCamera) restoreCamera(*world->InGameCamera);
  // Marks the area as entered. The player starts at its place, and a touch of its trigger would
  // otherwise call NextBattleArea and raise the index past the area that is to be continued.
  area->ActiveArea();

  if (BattlePlayer()) {
    BattlePlayer()->ReInitPlayerUI(savedPart("SAVE_STAGE_PLAYER_HP_"), savedPart("SAVE_STAGE_PLAYER_SP_"));
    // The keys of the used sets are numbered from 1, not from 0: with a count of 2, those with 1
    // and 2 are read.
    const int32_t used = saved("SAVE_STAGE_USED_BOSETID_COUNT_");
    for (int32_t i = 1; i <= used; ++i)
      BattlePlayer()->DeleteUsedBattleOptionSet(
          saved(fillIn("SAVE_STAGE_USED_USED_BOSETID_{0}_", i).c_str()));
  }
  if (world->UIPlay) world->UIPlay->ContinueSupporterCoolTime(savedPart("SAVE_STAGE_SUPPORTER_COOLTIME_"));
  for (int32_t i = 0; i < wave; ++i) area->GetBattleSpawnGroup(i)->Deactivate();
  // One less than the saved wave, because NextBattleSpawnGroup counts up first. For wave 2, waves
  // 0 and 1 are switched off, the index is set to 1, and the call makes it 2 and spawns. If the
  // saved wave equals the number of waves, the call finds none and opens the way on.
  CurSpawnGroupIndex = wave - 1;
  NextBattleSpawnGroup();
  if (const int32_t fallen = saved("SAVE_STAGE_DIE_MONSTER_COUNT_"); fallen >= 1) {
    world->SetDieMonsterCount(fallen);
    if (world->UIPlay) world->UIPlay->UpdateMonsterCount(fallen, world->ClearConditionValue);
  }
}

// --- The course

void BattleAreaManager::NextBattleArea() {
  // Goes up by one whichever area was touched, so areas have to be entered in the order of the
  // list. LeadOn sees to that by switching on just the next one.
  ++CurBattleAreaIndex;
  // NextBattleSpawnGroup raises this to 0 before it looks for the wave.
  CurSpawnGroupIndex = -1;
  if (GetCurrentBattleArea()) NextBattleSpawnGroup();
}

void BattleAreaManager::NextBattleSpawnGroup() {
  ++CurSpawnGroupIndex;
  BattleArea* area = GetCurrentBattleArea();
  if (!area) return;
  if (BattleSpawnGroup* group = GetCurrentSpawnGroup()) {
    // The area is shut with its first wave; later waves find it shut already.
    if (CurSpawnGroupIndex == 0) area->OnBattleArea();
    // Saved as the wave begins, so a run broken off in the middle of it repeats that wave from its
    // start.
    FSaveData::Instance()->UpdateSaveStageData(CurBattleAreaIndex, CurSpawnGroupIndex);
    group->SpawnEnemy();
  } else {
    // OffBattleArea comes before LeadOn, since it opens the portal that GuideTarget looks for. The
    // wave index stays past the last wave, so onFrame finds no group and the area isn't won a
    // second time.
    area->OffBattleArea();
    WaitForSpawn = true;
    LeadOn(*area, GetNextBattleAreaOrNull());
  }
  CollectDropItem();
}

std::optional<Vec3> BattleAreaManager::GuideTarget(const BattleArea& area, const BattleArea* next) const {
  // The first that fits wins: an open portal of the next area, the portal of this one, the light
  // on the path, and at last the next area itself. After the last area without a portal there is
  // no target.
  if (next && next->HasOpenPortal()) return next->portalEntry->object()->worldPosition();
  if (area.HasOpenPortal()) return area.portalEntry->object()->worldPosition();
  if (next && next->IsPathShown()) return next->kPathEffect->worldPosition();
  if (next) return next->object()->worldPosition();
  return {};
}

void BattleAreaManager::LeadOn(const BattleArea& area, BattleArea* next) {
  if (next) {
    next->object()->setActive(true);
    // Saved before the player gets there: whoever leaves on the way continues in the next area, at
    // wave 0, or with -1 where it has no waves.
    FSaveData::Instance()->UpdateSaveStageData(next->Index, next->kSpawnGroupList.empty() ? -1 : 0);
  }
  const auto target = GuideTarget(area, next);
  if (!target || !BattlePlayer()) return;
  BattlePlayer()->SetNextBattleAreaNavigator(*target);
  BattlePlayer()->SetAutoMove(true);
  InGameCamera* camera = World::Instance()->InGameCamera;
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  const bool isTouched = input && input->InputType == BaseCustomInput::eInputType::Touch;
  // The camera is turned only for touch input, and only if the target lies outside the view, whose
  // coordinates run from 0 to 1.
  if (camera && isTouched && !Utility::IsInViewPort(camera->MainCamera->worldToViewport(*target), 0, 1))
    camera->TurnToTarget(*target, battleConfig().CameraTurnSpeed, *target);
}

void BattleAreaManager::onFrame() {
  const World* world = World::Instance();
  if (!world || world->IsEndGame) return;
  const BattleSpawnGroup* group = GetCurrentSpawnGroup();
  // Before the first area and between two areas there is no current group, so nothing moves on
  // until the player enters one.
  if (group && !group->IsMonsterActive()) {
    NextBattleSpawnGroup();
    if (world->UIPlay) world->UIPlay->ActiveTargetGauge(false, nullptr);
  }
  if (NotifyOnce_ || !IsAllMonsterDie()) return;
  // Set before the event goes out and set back only by Init, so the battle hears of it once.
  NotifyOnce_ = true;
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_ALL_ENEMY_DEAD, nullptr);
}

bool BattleAreaManager::IsAllMonsterDie() const {
  // all_of is true for an empty list, so without the first check a level without areas would be
  // won in its first frame. Empty group entries count as beaten.
  return !kBattleAreaList.empty() && std::ranges::all_of(kBattleAreaList, [](const BattleArea* area) {
    return std::ranges::all_of(area->kSpawnGroupList, [](const BattleSpawnGroup* group) {
      return !group || group->IsAllMonsterDie();
    });
  });
}

// Counts in two parts: enemies from listEnemy who make for the defended object and are alive, then
// those of the same kinds whom the spawn points still owe. A point for 5 with 2 in its
// ListSpawnEnemy adds 3. It is 0 unless the defended object is a PassPortal.
int32_t BattleAreaManager::CountFleeing() const {
  const auto* way = dynamic_cast<const PassPortal*>(otherObject.get());
  if (!way) return 0;
  int32_t count = 0;
  std::vector<int32_t> kinds;
  for (const Unit* unit : listEnemy) {
    const auto* enemy = dynamic_cast<const Enemy*>(unit);
    if (!enemy || enemy->GetTargetOnStart() != BTBase::eTargetOnStart::OtherObject) continue;
    // Gathered before the check for life, so a kind whose members are all waiting or fallen still
    // counts at the spawn points. Duplicates do no harm, as the list is only searched.
    kinds.push_back(enemy->tableId);
    if (enemy->IsActivate() && enemy->curHp > 0) ++count;
  }
  for (const BattleArea* area : kBattleAreaList)
    for (const BattleSpawnGroup* group : area->kSpawnGroupList)
      for (const BattleSpawnPoint* point : group->kSpawnPointList)
        if (std::ranges::find(kinds, point->kMonsterID) != kinds.end() &&
            !(point->IsOut() && point->ListSpawnEnemy.empty()))  // else it was over in an earlier run
          count += point->GetMaxMonsterCount() - static_cast<int32_t>(point->ListSpawnEnemy.size());
  return count;
}

// --- Where it is fought

BattleArea* BattleAreaManager::GetBattleArea(int32_t index) const {
  const auto place = static_cast<size_t>(index);
  return index >= 0 && place < kBattleAreaList.size() ? kBattleAreaList[place].get() : nullptr;
}
BattleArea* BattleAreaManager::GetNextBattleAreaOrNull() const {
  // Without this check, -1 would give area 0 as the next one, though no area has been entered yet.
  // FindWayOn handles that start by itself.
  return CurBattleAreaIndex < 0 ? nullptr : GetBattleArea(CurBattleAreaIndex + 1);
}
BattleSpawnGroup* BattleAreaManager::GetCurrentSpawnGroup() const {
  const BattleArea* area = GetCurrentBattleArea();
  return area ? area->GetBattleSpawnGroup(CurSpawnGroupIndex) : nullptr;
}

bool BattleAreaManager::IsPortalOrPathOpen() const {
  // The area's own state is asked as well, because Init switches on the path effects of areas that
  // are still hidden.
  const BattleArea *area = GetCurrentBattleArea(), *next = GetNextBattleAreaOrNull();
  return (area && area->object()->active() && area->HasOpenPortal()) ||
         (next && next->object()->active() && next->IsPathShown());
}

BaseEnemyMgr::Units BattleAreaManager::GetActiveEnvObjects() {
  const BattleArea* area = GetCurrentBattleArea();
  return area ? area->GetActiveEnvObjects() : Units{};
}
std::optional<Vec3> BattleAreaManager::AreaCenter() const {
  const BattleArea* area = GetCurrentBattleArea();
  if (!area) return {};
  return area->GetCenterPos();
}
std::vector<Ref<SceneObject>> BattleAreaManager::GetEdgePoints() const {
  const BattleArea* area = GetCurrentBattleArea();
  return area ? area->edgePoints : std::vector<Ref<SceneObject>>{};
}

// Writes dest only when it returns true. While a wave is current there is no way on; after that
// the area's own portal goes before the centre of the next area.
bool BattleAreaManager::FindWayOn(Vec3& dest) const {
  const BattleArea* area = GetCurrentBattleArea();
  if (!area) {  // nobody has come into the first one yet
    const BattleArea* first = GetBattleArea(0);
    if (first) dest = first->GetCenterPos();
    return first != nullptr;
  }
  if (area->GetBattleSpawnGroup(CurSpawnGroupIndex)) return false;
  const BattleArea* next = GetNextBattleAreaOrNull();
  if (area->HasOpenPortal())
    dest = area->portalEntry->object()->worldPosition();
  else if (next)
    dest = next->GetCenterPos();
  return area->HasOpenPortal() || next;
}

std::vector<Vec3> BattleAreaManager::PathFrom(const Vec3& pos) const {
  const BattleArea* area = GetCurrentBattleArea();
  // An area left through its portal gives no path, though it stays the current one until the next
  // is entered.
  return area && !area->IsLeft() ? PathGroup::From(area->ListPathGroup, pos) : std::vector<Vec3>{};
}
