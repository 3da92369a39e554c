#pragma once
// Player: a playable character in a battle, on top of what every Unit does.
//
// GameSupport::CreatePlayer makes one, the World does the rest, in this order:
//   AddDirector, AddBOCharBattleOptionSet    at its place, still hidden
//   InitAfterEnemyMgrInit                    when the number of enemies is known
//   OnGameStart                              after the intro: its weapon is in hand, its points fill
//   OnMissionStart                           it may move
// In the arena and for friends in the tower SetStatsForPVP... and Set2ndStatsForPVP... come first.
//
// Its things are the account's, or come with it in a team record when it is a friend's or fights for the
// other side in the arena: their numbers mean nothing in the account. A character that does something in its
// own way has a class of its own in its template.
//
// Fields marked "others" are also written from outside.

#include "battle/events/battle_events.h"
#include "battle/player/InputController.h"
#include "battle/unit/Unit.h"
#include "core/enums/items.h"
#include "core/enums/voices.h"
#include "state/records/teams.h"

class ActionSelectSkillBase;
class AttachObject;
class BOCharacter;
class BOSupporter;
class BOWeapon;
class BattleAreaNavigator;
class BattleOption;
class DropItem;
class EnemyNavigator;
struct sWeaponItem;

class Player : public Unit {
  CLASS(Player, Unit)

  // --- Who it is
  NESTED_ENUM(eCharAttrType, int32_t, None = 0, Support = 1, Protect = 2, Aggressive = 3)
  const GameTable::Character::Param* data = nullptr;
  Shared<CharData> charData;
  eCharAttrType CharAttrType = eCharAttrType::None;                // its role in a team
  bool IsFriendChar = false;                                       // in the tower
  bool OpponentPlayer = false;                                     // of the other side in the arena
  bool IsOwn() const { return !IsFriendChar && !OpponentPlayer; }  // its things are the account's
  Shared<TeamCharData> FriendCharData;  // others; what a friend's character has with it

  // --- Set-up
  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  // Before Init, for whom the arena or a friend sends; else it is the account's.
  void SetCharData(const Shared<CharData>& record) { charData = record; }
  void AddDirector();  // its cut-scenes
  using Unit::AddDirector;
  void InitAfterEnemyMgrInit();
  void ActionSystemLoadAfterEnemyMgrInit();
  void ReInitPlayerUI(float newHp, float newSp);  // it takes another's place, or goes on where it was

  // --- Into play and out of it
  bool IsMissionStart = false;  // before it, it doesn't move
  void Activate() override;
  void Deactivate() override;
  void Reborn() override;
  void Resurrection();  // from the dead, with full life and points
  void OnGameStart() override;
  void OnMissionStart() override;
  void Pause() override;
  void Resume() override;
  void SetDie() override;
  void OnEndGame() override;
  void EndGame(bool win);
  void MissionFail();  // it dies as soon as it stands

  // --- Its weapons: a main one, and perhaps a second one. Taking the other into hand builds up its numbers
  // anew, ends what the first one's effects do, and keeps the share of life that is left.
  struct WeaponSlot {
    int64_t uid = 0;  // 0 for none
    Shared<WeaponData> data;
    std::shared_ptr<BOWeapon> options;
  };
  std::array<WeaponSlot, 2> weapons;  // by eWeaponSlot
  int32_t curWeaponIndex = 0;         // the one in hand
  void ChangeWeapon(bool init);       // init: sets up the one in hand
  virtual void OnAfterChangeWeapon() {}
  bool HasSubWeapon() const { return weapons[1].data != nullptr; }
  bool IsFirstWeapon() const { return curWeaponIndex == 0; }
  void ShowWeapon(bool show) override;
  void LoadShieldEffects() override;

  const WeaponData* GetCurrentWeaponDataOrNull() const { return weaponInHand().data.get(); }
  sWeaponItem* GetCurrentWeaponItemOrNull() const;
  AttachObject* GetCurrentLWeaponOrNull() const;
  AttachObject* GetCurrentRWeaponOrNull() const;

  BattleOption* boWeapon() const;  // its effects; none without a weapon
  BOWeapon* GetBOWeaponBySlot(eWeaponSlot wpnSlot) const;
  float GetWeaponUseSp() const;  // points that its skill takes
  bool HasWeaponActiveSkill() const;
  bool IsActiveWeaponSkill() const;  // there are enough points for it

  // Some are units themselves, and fight beside their owner. By slot: further ones, for cut-scenes.
  std::vector<std::vector<Ref<Unit>>> ListUnitWeaponClone;
  Unit* GetCurrentUnitWeaponOrNull() const;
  Unit* GetCurrentUnitWeaponCloneOrNull(int32_t index) const;
  void HideCurrentUnitWeaponClone();  // those of both weapons

  // --- Its skills: those that are equipped, or for tests all that it has learned. Some of them ask for
  // cards: the account's, or those given. A skill's row names the classes of its actions; several of them
  // form a chain, of which the player starts the first. That one keeps the skill's cool time.
  using SkillRow = GameTable::CharacterSkillPassive::Param;
  using SkillRows = std::vector<const SkillRow*>;
  std::vector<Ref<ActionSelectSkillBase>> ListSelectSkill;  // the first of each chain
  bool UsingUltimateSkill = false;                          // others, as the next three
  bool ExtreamEvading = false;
  bool ContinuingDash = false;    // a dash goes on into the next
  bool CancelComboAttack = true;  // a combo that ends begins at its first blow again
  void SetAction(bool usePassiveSkillList);
  void SetAction(bool usePassiveSkillList, const SharedList<CardData>& listEquipCardData);
  bool AddSelectSkillAction(const SkillRow& param, const SkillRows& listAddParam);
  virtual void OnStartSkill(ActionSelectSkillBase* /*skill*/) {}
  virtual void OnStartUSkill() {}
  void OnEndAction() override;

  // --- Cool times, in seconds. That of a skill is ActionSelectSkillBase::CoolTime; the supporter's is kept
  // here in the arena, elsewhere by the panel.
  float CurSupporterCoolTime = 0;        // what is left
  float SupporterCoolTimeDecRate = 0;    // shares that options take off
  float DecreaseSkillCoolTimeValue = 0;  // of every skill's
  void InitSupporterCoolTimeDecRate();
  void StartSupporterCoolTime();
  void InitSupporterCoolTime(bool stop);  // it is over

  // --- Battle options of all that it has: its supporter's cards, the weapon in hand, itself, and each skill
  SharedList<CardData> ListEquipCard;
  std::shared_ptr<BOCharacter> boCharacter;
  std::shared_ptr<BOSupporter> boSupporter;                       // none without cards
  void AddBOCharBattleOptionSet(int32_t boSetId, int32_t level);  // nothing for an id of 0
  void DeleteUsedBattleOptionSet(int32_t boSetId);                // in a battle that is continued
  void ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipWeaponBO, Projectile* projectile) override;
  void AddBuffDebuffDuration(eBuffDebuffType buffType, int32_t count, float add);  // of so many, by chance

  // --- Its numbers, made of its equipment. Whenever a weapon is taken into hand they are built up anew, in
  // this order: the values of that slot, badges, options of the weapon's gems, upgrades among its skills,
  // battle options. A share raises what was reached before it. In the arena all count in other proportions.
  void SetStats();  // at first; a clone's are its owner's, and in the arena those below follow
  void SetSkillStats();
  float GetMaxHp() override;
  float GetMaxHp(const TeamCharData& gear, float teamHp) const;  // percent that its team adds
  float GetUltimateSkillDefaultAtkPower() override;
  void SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) override;

  // Bonuses: a share of the value now, or of one that was noted before several are given.
  void AddMaxHp(float addRate);
  void AddAttackPower(float addRate) { attackPower += attackPower * addRate; }
  void AddDefenceRate(float addRate) { defenceRate += defenceRate * addRate; }
  void AddCriticalRate(float addRate) { criticalRate += criticalRate * addRate; }
  void AddMaxHp(float original, float addRate);
  void AddAttackPower(float original, float addRate) { attackPower += original * addRate; }
  void AddDefenceRate(float original, float addRate) { defenceRate += original * addRate; }
  void AddCriticalRate(float original, float addRate) { criticalRate += original * addRate; }

  // --- In the arena, and for friends in the tower. Of its numbers first the values, then what equipment and
  // streaks add.
  int32_t PVPOrderIndex = 0;      // in its team
  int32_t PVPWinCount = 0;        // others
  int32_t CharIndexInTower = -1;  // others
  void SetStatsForPVPPlayer(int32_t orderIndex);
  void Set2ndStatsForPVPPlayer();
  void SetStatsForPVPOpponent(const TeamCharData& gear, int32_t orderIndex, float teamHp, float teamAtk);
  void Set2ndStatsForPVPOpponent(const SharedList<GemData>& listGem);
  void SetOpponentPlayer(const std::string& aiFileName);
  virtual void OnAfterCreateInPVP();
  virtual void OnAfterPVPBattle();
  virtual void OnPVPSurrender();

  // --- Life and skill points. What changes is shown at once, in the arena on its own panel. Points fill by
  // themselves, on the World's time, and by blows. Enough of them give the weapon's skill, all of them the
  // ultimate one.
  float SPRegenIncRate = 0;  // a share that options add
  void SetHp(float hp) { curHp = hp; }
  void AddHp(eToExecuteType toExecuteType, float add) override;
  void AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) override;
  void AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) override;
  void SubHp(float damage, bool isCritical) override;
  void UpdateShieldGauge() override;
  void AddSp(float add);
  void UseSp(float sp, bool decrease) override;  // decrease: it is drained
  void SpRegenIncRate(float value) override;

  // --- Its targets. The main one, Unit::mainTarget, is marked. It stays until it falls, the player steers,
  // or 3 seconds pass without an attack; with automatic targeting each attack looks for the nearest one.
  // Without any enemy it goes for scenery, unless only enemies are asked for.
  void SetMainTarget(Unit* target) override;
  Unit* TargetEffectOwner() const { return parentEffTarget_; }  // who is marked
  Unit* GetHighestAggroUnit();                                  // it, or a minion: whom enemies go for
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist = 0, bool skipHasShieldTarget = false,
                                      bool onlyAir = false) override;  // makes it the main target
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override;
  UnitCollider* GetRandomTargetColliderByAround(float radius) override;
  Colliders GetTargetColliderList(bool onlyMainCollider) override;
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) override;
  Units GetEnemyList(bool onlyEnemy) override;
  Units GetEnemyListByAbnormalAttr(EAttackAttr attr) override;
  Colliders GetEnemyColliderList() override;

  // --- Arrows that show the way: to enemies, gates, things to be defended, and the next area. Those to
  // enemies are made once, as many as a group may have; a target takes a free one.
  void SetNextBattleAreaNavigator(const Vec3& nextBattleAreaPos);
  void HideBattleAreaNavigator();
  void AddEnemyNavigatorTarget();
  void SetEnemyNavigatorTarget(int32_t index, Unit* target);
  void SetEnemyNavigatorTarget(Unit* target);
  void ClearEnemyNavigators();
  void SetOtherObjectNavigator(Unit* otherObject);
  void ClearOtherObjectNavigator();
  void AddGateNavigator(Unit* gate);
  void ClearGateNavigator();
  void CopyNextBattleAreaNavigator(const Player& player);  // as the next two: of the one whose place it takes
  void CopyEnemyNavigators(const Player& player);
  void CopyOtherObjectNavigator(const Player& player);

  // --- Its blows: each one makes the combo longer
  NESTED_ENUM(eComboResetCondition, int32_t, None = 0, ByTime = 1, ByHit = 2)
  eComboResetCondition comboResetCondition = eComboResetCondition::ByTime;
  Callback<void()> OnAttackOnce;    // the next blow that lands
  Callback<void()> OnAttackAlways;  // every one, when there is none for the next
  void OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                       bool isCritical, Projectile* projectile) override;
  void OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                          bool isCritical, Projectile* projectile) override;
  void ClearCombo() override;
  static void SetCameraShaking();  // as a heavy blow does

  // --- Blows that it takes
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
  void OnEndHit();  // it has recovered

  // --- Counted in this battle
  int32_t maxCombo = 0;
  int32_t hitCount = 0;
  int32_t goldCount = 0;
  void SetGoldCount(int32_t gold) { goldCount = gold; }
  void GetItem(class DropItem* item);

  // --- What buttons and events make it do. The InputController sends an event for each press and each new
  // direction; each has a handler here, which commands an action. A character that answers a button in its
  // own way overrides that handler. What it may not do now is dropped; a direction comes again when the
  // action has ended.
  bool OnEvent(BaseEvent& evt) override;
  virtual void OnEventInput(BaseEvent& evt);  // a direction
  virtual void OnEventAtk();
  virtual void OnEventDefence();
  virtual void OnEventJump();  // the dash button is held
  virtual void OnEventChargeAtkStart();
  virtual void OnEventChargeAtkEnd();
  virtual void OnEventSpecialAtk();  // a swipe on the attack button
  virtual void OnEventAtkPressStart() {}
  virtual void OnEventAtkTouchEnd() {}
  virtual void OnEventUltimateSkill();
  virtual void OnEventWeaponSkill();
  virtual void UpdateAutoAttack() {}  // in each physics step

  // The dash button, held, leads to a stance now. It waits for that, unless a blow is on its way.
  bool MayTakeStance();
  void UseWeaponActiveSkill();
  bool UseSupporterActiveSkill();  // false when it isn't ready
  bool CheckTimingHoldAttack();    // strikes when its animation is at the right moment
  void AddAttack(float atkRatio, int32_t attackCount, int32_t criComboCount, int32_t effID);  // at once
  float OnBored() override;  // its supporter asks what they are waiting for

  // A duel of buttons with one enemy.
  void StartQTE();
  void EndQTE();
  void SetOnlyQTETarget(bool set) { onlyQTETarget = set; }

  // Walking by itself; the character that does so overrides the switch.
  bool IsAutoMove = false;
  virtual void SetAutoMove(bool /*on*/) {}

  // --- Its face: one for play, one that can talk for cut-scenes
  bool LockChangeFace = false;  // others; a story holds it
  void EnableDefaultFace();
  void EnableBoneFace();
  void GetBones() override;
  bool ShowMesh(bool show, bool isLock = false) override;
  bool PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2 = {},
                    Callback<void()> CallbackOnEnd3 = {},
                    Callback<void()> CallbackOnEndLoopOnce = {}) override;
  bool HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                        Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd) override;

  // --- Set in its template
  Vec3 CommunicationCameraPos{0.53f, 1.45f, 1.58f};  // from where a talk shows it
  Vec3 CommunicationCameraRot{5, 30, 0};
  int32_t UnitWeaponCloneCount = 0;  // for each slot
  float PVPRenderTexCamSize = 0.9f;  // half the height of its portrait in the arena
  std::string ChangeWeaponName;      // by which cut-scenes find its weapon
  FIELDS(CommunicationCameraPos, CommunicationCameraRot, UnitWeaponCloneCount, PVPRenderTexCamSize,
         ChangeWeaponName)

  void onPhysicsStep() override;
  void onLateFrame() override;
  void onContactBegin(const Contact& contact) override;

 protected:
  // --- For characters of their own kind
  bool IsRightMoment() const;  // of its present animation, for a timed blow
  Routine UpdateFindPath();
  void SendInputAutoEvent();
  Vec3 inputDir;

 private:
  // --- Set-up
  void SetCharacterOptions();
  void SetSources();   // its cards and weapons, with their options
  void ShowOnPanel();  // it is the one who fights

  // --- Weapons and skills
  const WeaponSlot& weaponInHand() const { return weapons[static_cast<size_t>(curWeaponIndex)]; }
  void TakeOther();
  void EndStacks();
  void EndEffectsOf(const WeaponSlot& weapon);
  void AddActions(bool usePassiveSkillList, const std::function<bool(const SkillRow&)>& holds);
  void ExecuteSources(eBOTimingType timingType, bool skipRepeatOfSupporter);

  // --- The supporter
  float SupporterCoolTime() const;                       // the whole of it; 0 without a supporter
  void SupporterSpeaks(eVOICESUPPORTER occasion) const;  // in the arena, on the user's side
  void StartUpdateSupporterCoolTime();
  void ShowSupporterCoolTime() const;
  static Routine UpdateSupporterCoolTime(Ref<Player> player);
  RoutineHandle supporterCoolTime_;

  // --- Its numbers
  void StartAnew();  // speed, skill points, shield
  void SetPowers();  // attack, defence and critical hits, with the weapon in hand
  void SetPowers(const TeamCharData& gear, float teamAtk);
  void ResetOptions();  // what gems, skills and battle options changed
  void AddGemOptions(const SharedList<GemData>& gems);
  SharedList<GemData> GemsInHand() const;
  bool Raise(int32_t subject, float share);  // false for what only counts in a fight
  float originalMaxHp = 0;                   // as its equipment makes it, before buffs
  bool atkBuffed = false;                    // the account's buffs of the arena are given once
  bool defBuffed = false;

  // --- Life, points and combo
  void StartChargingSp();
  void StopChargingSp();
  static Routine ChargingSP(Ref<Player> player);
  void ShowWeaponSkill();
  void EndFullOptions();  // those that last while its points are full
  void LongerCombo();
  Routine UpdateClearCombo();
  bool IsSaved();  // by an option, from dying
  void BeginToDie();
  void React(Unit* attacker, const sAniEvent& blow, bool isCritical, eHitState hitState);
  Routine DieLater(float delay);
  Routine WaitingForPlayerOnGround();
  void CheckFallenOut();  // of the world: that kills
  uint32_t falls_ = 0;    // how often its life was used up
  RoutineHandle chargingSp_;

  // --- Targets and arrows
  Unit* SteeredTarget();
  void Mark(Unit* target);        // only enemies and their gates; any other: nobody is marked
  void UpdateEffTarget();         // in each physics step
  void ForgetTargeting();         // its time starts anew
  void LoadNavigators();          // once the number of enemies is known
  Ref<ParticleSystem> effTarget;  // the mark
  Ref<Unit> parentEffTarget_;
  bool checkKeepTargeting_ = false;
  float checkKeepTargetingTime_ = 0;
  Ref<BattleAreaNavigator> battleAreaNavigator_;
  std::vector<Ref<EnemyNavigator>> enemyNavigators_;
  std::vector<Ref<EnemyNavigator>> gateNavigators_;
  Ref<EnemyNavigator> otherObjectNavigator_;

  // --- Buttons and events
  void OnOptionEvent(BaseEvent& evt);
  void ResetCoolTimeBySp(const BaseEvent& evt);
  void AddMaxHpByOption(const BaseEvent& evt);
  Routine FollowPath(std::vector<Vec3> points);
  bool onlyQTETarget = false;
  int32_t addAttackCount = 0;
  InputEvent inputEvent;
  Vec3 beforeInputDir;
  Vec3 autoMoveDest;

  // --- Its face
  void FindFaces();
  bool WithBoneFace(const std::function<bool(Callback<void()>)>& play, Callback<void()> CallbackOnEnd3);
  Ref<SceneObject> defaultFace_;
  Ref<SceneObject> boneFace_;

  Ref<ParticleSystem> effBarricadeBlock_;
};
