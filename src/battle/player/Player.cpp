/*
 * Builds a playable character from its record and table row, takes it through start, revival and
 * the arena, and switches between its two faces. SetData chooses the record first, since options,
 * equipment and numbers are read from it. The option sources made there are loaded once the
 * enemies are known and run when the mission starts. Cut-scenes borrow the talking face through
 * WithBoneFace and leave the one for play behind them.
 */
#include "battle/player/Player.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/texts.h"
#include "engine/effect/particle_system.h"
#include "state/GameInfo.h"

REGISTER_CLASS(Player)

static bool isStage(eSTAGETYPE type) { return World::Instance() && World::Instance()->StageType == type; }

// --- Set-up

void Player::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  // Out of play while its parts are set up. Activate below commands Idle, so it has to wait until
  // the action systems and skills exist.
  Deactivate();
  object()->getOrAdd<ActionSystem>();  // the first one on it is its own
  // getOrAdd would hand back the first system again, so these two are added separately. The test
  // for null keeps a repeated Init from adding more.
  for (Ref<ActionSystem>* system : {&actionSystem2, &ActionSystem3}) {
    if (!*system) *system = object()->add<ActionSystem>();
    (*system)->Init(this);
  }
  Super::Init(id, type, faceAniControllerPath);
  if (rigidBody) {
    // A body with a mass of 60 notes 60 here and 60000 for floating.
    m_originalMass = rigidBody->mass;
    m_massOnFloating = m_originalMass * 1000;
  }
  AddInputController();
  const World* world = World::Instance();
  // IsOwn is asked before OpponentPlayer is cleared below, so a flag that was set earlier still
  // counts here.
  if (IsOwn() && charData) SetAction(world && world->UsesAllSkills());
  Activate();

  comboCount = maxCombo = hitCount = goldCount = 0;
  CurSupporterCoolTime = 0;
  onlyQTETarget = IsAutoMove = atkBuffed = defBuffed = false;
  OpponentPlayer = false;  // until the arena says so
  inputEvent.sender = this;
  if (!InArena() && !isStage(eSTAGETYPE::STAGE_TOWER)) ShowOnPanel();
  FindFaces();
}

// A character that the account lacks is a fresh one.
static Shared<CharData> recordOf(int32_t characterId) {
  if (const auto owned = account().GetCharDataByTableID(characterId)) return owned;
  const auto fresh = std::make_shared<CharData>();
  fresh->Init(0, characterId);
  return fresh;
}

// In the training room it is as strong as at first, but dressed and armed as ever.
static Shared<CharData> traineeOf(int32_t characterId) {
  const auto record = recordOf(characterId);
  const auto trainee = std::make_shared<CharData>();
  // A record of its own, so that nothing done in training changes the account's. EquipWeapon2UID
  // isn't carried over: the second slot gets what a fresh record holds.
  trainee->Init(record->CUID, record->TableID);
  trainee->EquipCard = record->EquipCard;
  trainee->EquipWeaponUID = record->EquipWeaponUID;
  trainee->EquipCostumeID = record->EquipCostumeID;
  trainee->CostumeColor = record->CostumeColor;
  trainee->CostumeStateFlag = record->CostumeStateFlag;
  return trainee;
}

// Training makes a new record each time. Elsewhere one given by SetCharData stays, and only a
// missing one is fetched. An id without a table row ends the method early: charData may be new by
// then, while names, numbers and sources are still the earlier ones.
void Player::SetData(int32_t id) {
  const bool isTraining = isStage(eSTAGETYPE::STAGE_TRAINING);
  if (isTraining)
    charData = traineeOf(id);
  else if (!charData)
    charData = recordOf(id);
  data = account().GetCharacterData(id);
  if (!data) return;

  tableId = id;
  monType = static_cast<eMonType>(data->MonType);
  CharAttrType = static_cast<eCharAttrType>(data->Type);
  IconName = data->Icon;
  tableName = TextOf(data->Name);
  folder = Utility::GetFolderFromPath(data->Model);
  // Emptied first, so that a repeated call doesn't append. Each of the four columns gets an entry,
  // which keeps Hit_01 at index 0 and Hit_04 at index 3.
  m_listAniHit.clear();
  for (const std::string* hit : {&data->Hit_01, &data->Hit_02, &data->Hit_03, &data->Hit_04})
    m_listAniHit.push_back(GetHitValue(*hit));

  auto* sounds = SoundManager::Instance();
  if (!data->FxSndArmorHit.empty()) sounds->AddAudioClip("ArmorHit", "Sound/" + data->FxSndArmorHit, 1);
  if (!data->FxSndArmorBreak.empty()) sounds->AddAudioClip("ArmorBreak", "Sound/" + data->FxSndArmorBreak, 1);
  if (!data->EffTarget.empty() && !effTarget)
    effTarget = GameSupport::CreateParticle("Effect/" + data->EffTarget, nullptr);

  // The numbers are built for the weapon in hand, so the slot is chosen before SetStats.
  curWeaponIndex = 0;
  if (!isTraining) SetCharacterOptions();
  SetStats();
  if (IsOwn()) SetSources();  // some of their options take a share of its strength
}

void Player::SetCharacterOptions() {
  // Made once; later calls of SetData keep it.
  if (boCharacter) return;
  std::vector<int32_t> sets;
  // Pieces that aren't numbers are dropped: "12,x,7" gives the sets 12 and 7.
  for (const std::string& piece : Utility::Split(data->CharBOSetList, ','))
    if (const auto set = Utility::SafeIntParse(piece)) sets.push_back(*set);
  if (!sets.empty()) boCharacter = std::make_shared<BOCharacter>(sets, this);
}

void Player::SetSources() {
  ListEquipCard.clear();
  boSupporter.reset();
  // With uids 0, 41 and 42 the first is passed over, 41 creates boSupporter and 42 finds it there.
  // When no place is filled it stays null, and its users have to test for that.
  for (const int64_t uid : charData->EquipCard) {
    if (uid <= 0) continue;
    if (!boSupporter) boSupporter = std::make_shared<BOSupporter>(*charData, this);
    if (const auto card = account().GetCardData(uid)) ListEquipCard.push_back(card);
  }
  // Assigning the whole slot also drops the data and options of the weapon before, so a slot
  // without a uid ends up empty.
  weapons[0] = {.uid = charData->EquipWeaponUID};
  weapons[1] = {.uid = charData->EquipWeapon2UID};
  for (WeaponSlot& weapon : weapons) {
    if (weapon.uid <= 0) continue;
    weapon.data = account().GetWeaponData(weapon.uid);
    weapon.options = std::make_shared<BOWeapon>(weapon.uid, this);
  }
}

// Needs the table row, so SetData has to come first. A scene without a name is left out, and its
// key then has no cut-scene.
void Player::AddDirector() {
  if (!data) return;
  const std::pair<const char*, const std::string&> scenes[] = {
      {"Start", data->StartDrt},      {"Win01", data->WinDrt_01}, {"Resurrection", data->ResurrectionDrt_02},
      {"Groggy", data->GroggyDrt_02}, {"Die", data->DieDrt_02},   {"USkill01", data->USkillDrt_01}};
  for (const auto& [key, name] : scenes)
    if (!name.empty()) AddDirector(key, GameSupport::CreateDirector(name));
}

void Player::InitAfterEnemyMgrInit() {
  LoadNavigators();
  effBarricadeBlock_ = GameSupport::CreateParticle("Effect/Background/prf_fx_barricade_block", nullptr);
  // The mark made in SetData goes together with its object; replacing the pointer alone would
  // leave that object in the scene.
  if (effTarget) destroy(effTarget->object());
  effTarget = GameSupport::CreateParticle("Effect/UI/prf_fx_ui_monster_target", nullptr);
  // Both weapons are loaded, not just the one in hand, so that the other is ready when it is taken
  // up. Each of the four may be null.
  const std::shared_ptr<BattleOption> sources[] = {boCharacter, boSupporter, weapons[0].options,
                                                   weapons[1].options};
  for (const auto& source : sources)
    if (source) source->LoadAfterEnemyMgrInit();
  ActionSystemLoadAfterEnemyMgrInit();
}

// Stands apart from InitAfterEnemyMgrInit because the arena calls it alone, through
// OnAfterCreateInPVP. It loads the first two systems, not ActionSystem3.
void Player::ActionSystemLoadAfterEnemyMgrInit() {
  for (ActionSystem* system : {actionSystem.get(), actionSystem2.get()})
    if (system) system->LoadAfterEnemyMgrInit();
}

void Player::GetBones() {
  if (!aniEvent) return;
  // The weapons get their names before the rebind, because animations find the parts by name.
  // Bones are looked up last.
  if (costumeUnit) costumeUnit->ChangeAllWeaponName(ChangeWeaponName);
  aniEvent->Rebind();
  Super::GetBones();
}

void Player::ShowOnPanel() {
  const World* world = World::Instance();
  if (world && world->UIPlay) world->UIPlay->SetPlayer(this, boSupporter ? boSupporter->data.get() : nullptr);
}

void Player::ReInitPlayerUI(float newHp, float newSp) {
  // Life and points are set before the panel is given the character, so that it doesn't show the
  // old values.
  curHp = newHp;
  curSp = newSp;
  ShowOnPanel();
  const World* world = World::Instance();
  if (!world || !world->UIPlay) return;
  world->UIPlay->InitPlayerSp(*this);
  world->UIPlay->InitSupporterCoolTime(true);
}

// --- Into play and out of it

void Player::Activate() {
  Super::Activate();
  LockChangeFace = false;
  if (costumeUnit && costumeUnit->Param) costumeUnit->ShowObject(costumeUnit->Param->LobbyOnly, false);
  // What was still running is cancelled first, so that Idle starts from a clear state. A clone
  // gets neither this command nor the HUD.
  if (actionSystem && !isClone) {
    actionSystem->CancelCurrentAction();
    CommandAction(eActionCommand::Idle);
  }
  if (InArena() && CurSupporterCoolTime > 0) StartUpdateSupporterCoolTime();
  ForgetTargeting();
  if (World::Instance() && !isClone) LoadHUDUI();
}

// Init calls this first of all, so it has to work on a character that isn't set up yet.
void Player::Deactivate() {
  Super::Deactivate();
  StopChargingSp();
}

void Player::Reborn() {
  Super::Reborn();
  // In the arena life and points stay as they are. Elsewhere life is full but the points only get
  // their starting value, unlike in Resurrection, which adds the maximum.
  if (!InArena()) {
    curHp = maxHp;
    curSp = battleConfig().USInitSP;
  }
  if (unitBuffStats) unitBuffStats->Clear();
  if (cmptBuffDebuff) cmptBuffDebuff->Clear();
}

void Player::Resurrection() {
  SetGroundedRigidBody();
  curHp = maxHp;
  AddSp(battleConfig().USMaxSP);
  const World* world = World::Instance();
  if (world && world->InGameCamera) {
    world->InGameCamera->RestoreCullingMask();
    world->InGameCamera->SetDefaultMode();
  }
  if (FManager* screens = FManager::Current()) screens->ShowUI("GamePlayPanel");
  if (world && world->UIPlay) {
    world->UIPlay->SubPlayerHp(*this);
    world->UIPlay->AddPlayerSp(*this);
  }
  isDying = false;
  if (Input) Input->Pause(false);
  // The action that it died in ends before the idle pose is played, so that it can't go on
  // commanding the character.
  actionSystem->CancelCurrentAction();
  PlayAniImmediate(eAnimation::Idle01);
}

void Player::OnGameStart() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (input) input->InverseXAxis = input->InverseYAxis = false;
  StartChargingSp();
  mAddMaxHpRate = 0;
  curWeaponIndex = 0;
  if (InArena()) {
    ShowWeapon(true);
    ExecuteSources(eBOTimingType::GameStart, false);
  } else {
    if (input) input->ShowCursor(false);
    // Takes the place of ShowWeapon and ExecuteSources in the arena's branch. curWeaponIndex is
    // already 0, so the battle begins with the main weapon.
    ChangeWeapon(true);
  }
  // Each skill gets its own TableId here, whereas OnMissionStart passes 0.
  for (const Ref<ActionSelectSkillBase> skill : actionSystem->GetActionList<ActionSelectSkillBase>())
    if (skill) skill->ExecuteBattleOption(eBOTimingType::GameStart, skill->TableId, false);
  IsMissionStart = false;
}

void Player::OnMissionStart() {
  IsMissionStart = true;
  ExecuteSources(eBOTimingType::MissionStart, !InArena());
  for (const Ref<ActionSelectSkillBase> skill : actionSystem->GetActionList<ActionSelectSkillBase>())
    if (skill) skill->ExecuteBattleOption(eBOTimingType::MissionStart, 0, false);
  const World* world = World::Instance();
  // SetAutoMove is empty in this class, so this has an effect only for a character that overrides
  // it.
  if (world && world->EnemyMgr && world->EnemyMgr->HasBattleArea()) SetAutoMove(true);
}

// --- In the arena

void Player::SetOpponentPlayer(const std::string& aiFileName) {
  // Has to follow Init, which clears the flag. From here on IsOwn is false.
  OpponentPlayer = true;
  AddAIController(aiFileName);
}

void Player::InitSupporterCoolTimeDecRate() {
  SupporterCoolTimeDecRate = 0;
  const World* world = World::Instance();
  const auto card = boSupporter ? boSupporter->data : nullptr;
  // The panel gets the seconds left and the card's whole cool time, say 6 of 24. For an opponent
  // nothing is shown.
  if (!OpponentPlayer && card && card->TableData && world && world->UIPVP)
    world->UIPVP->UpdateSupporterCoolTime(CurSupporterCoolTime,
                                          static_cast<float>(card->TableData->CoolTime));
}

void Player::OnAfterCreateInPVP() { ActionSystemLoadAfterEnemyMgrInit(); }

void Player::OnAfterPVPBattle() {
  HideAllClone();
  if (cmptBuffDebuff) cmptBuffDebuff->Clear();
}

void Player::OnPVPSurrender() {
  // The behaviour tree stops first; otherwise it could command a new action after the cancel.
  StopBT();
  HideAllClone();
  DeactivateAllPlayerMinion();
  actionSystem->CancelCurrentAction();
}

// --- Its face

// The parts of the head are told apart by their names.
void Player::FindFaces() {
  SceneObject* head = GetBone("Socket_head");
  if (!head) head = GetBone("socket_head");
  if (!head) return;
  const auto contains = [](const SceneObject* part, std::string_view text) {
    return part->name.find(text) != std::string::npos;
  };
  // A std::function, since the lambda has to call itself to reach parts at every depth.
  const std::function<void(SceneObject*)> sort = [&](SceneObject* parent) {
    for (SceneObject* part : parent->children()) {
      // "fbx_none" becomes the default face, "fbx_talk" the bone face, "fbx_shy" is hidden and
      // "fbx_ear" is left alone. If several parts fit one face, the last one found is kept.
      if (contains(part, "fbx") && !contains(part, "ear")) {
        if (contains(part, "shy"))
          part->setActive(false);
        else
          (contains(part, "none") ? defaultFace_ : boneFace_) = part;
      }
      sort(part);
    }
  };
  sort(head);
  EnableDefaultFace();
}

void Player::EnableDefaultFace() {
  // While the lock is on, neither face method changes anything. Activate lifts it.
  if (LockChangeFace) return;
  if (defaultFace_) defaultFace_->setActive(true);
  if (boneFace_) boneFace_->setActive(false);
}

void Player::EnableBoneFace() {
  if (LockChangeFace) return;
  if (defaultFace_) defaultFace_->setActive(false);
  if (!boneFace_) return;
  boneFace_->setActive(true);
  PlayFaceAni(eFaceAnimation::Idle01, 0);
}

bool Player::ShowMesh(bool show, bool isLock) {
  // The base class switches the meshes first and the face is chosen afterwards. When it refuses,
  // the face stays as it was.
  if (!Super::ShowMesh(show, isLock)) return false;
  EnableDefaultFace();
  return true;
}

bool Player::WithBoneFace(const std::function<bool(Callback<void()>)>& play,
                          Callback<void()> CallbackOnEnd3) {
  // The bone face is on before the scene starts. Without a callback from the caller, the default
  // face returns at the end; a caller that passes its own has to see to that itself. When play
  // fails no end is awaited, so the face is put back at once.
  EnableBoneFace();
  if (!CallbackOnEnd3) CallbackOnEnd3 = {this, &Player::EnableDefaultFace};
  if (play(std::move(CallbackOnEnd3))) return true;
  EnableDefaultFace();
  return false;
}

bool Player::PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                          Callback<void()> CallbackOnEnd3, Callback<void()> CallbackOnEndLoopOnce) {
  // Unit:: calls the base version directly; a plain call would come back to this override without
  // end.
  return WithBoneFace(
      [&](auto onEnd3) { return Unit::PlayDirector(key, CallbackOnEnd2, onEnd3, CallbackOnEndLoopOnce); },
      std::move(CallbackOnEnd3));
}

bool Player::HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                              Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd) {
  // Capturing by reference works because WithBoneFace calls play before it returns and doesn't
  // keep it.
  return WithBoneFace(
      [&](auto onEnd3) { return Unit::HoldPlayDirector(key, CallbackOnEnd2, onEnd3, HoldCallbackOnEnd); },
      std::move(CallbackOnEnd3));
}
