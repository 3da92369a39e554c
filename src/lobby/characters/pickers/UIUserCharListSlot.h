#pragma once
// UIUserCharListSlot: a small cell with a character, in teams, rankings and places to fill. Each of its forms
// also decides what a touch does; the screen that owns the cell says so in ParentGO first.

#include "engine/ui/button.h"
#include "screens/characters/CharacterFace.h"
#include "state/records/stages.h"
#include "state/records/teams.h"

// What UserCharDetailPopup shows, and where the character's panel leads back to (both on the board).
ENUM(eRankUserType, int32_t, NONE = 0, TIMEATTACK = 1, ARENA = 2, ARENA_ENEMY = 3, ARENATOWER_FRIEND = 4)
ENUM(eArenaToCharInfoFlag, int32_t, NONE = 0, ARENA_MAIN = 1, ARENA_ENEMY_SEARCH = 2, FRIEND_BATTLE = 3,
     ARENATOWER = 4, ARENATOWER_STAGE = 5)

// A row of a ranking that owns such cells.
class RankingRow {
 public:
  virtual ~RankingRow() = default;
  virtual void ShowRanker(int32_t place) = 0;
};

class UIUserCharListSlot : public CharacterFace {
  CLASS(UIUserCharListSlot, CharacterFace)

  // --- Set by the template; it may lack any of them
  Ref<Sprite> kBGMESpr;  // the player's own record
  Ref<Sprite> kSelSpr;
  Ref<Sprite> kSlotSpr;  // its place in the team
  Ref<Label> kSlotLabel;
  Ref<Sprite> kSynastrySpr;       // who has the upper hand
  Ref<Label> kArenaSlotPosLabel;  // what an empty place is for
  Ref<Sprite> SprSelectedFriendChar;
  Ref<Button> BtnShowFriendCharDetail;
  Ref<Sprite> SprLobbyBgCharSlot;
  FIELDS(kBGMESpr, kSelSpr, kSlotSpr, kSlotLabel, kSynastrySpr, kArenaSlotPosLabel, SprSelectedFriendChar,
         BtnShowFriendCharDetail, SprLobbyBgCharSlot)

  // --- Forms
  using CharacterFace::UpdateSlot;
  void UpdateSlot(const TimeAttackClearData& record);  // the player's own
  // With `viewInfo` a touch leads to the character, or fills the empty place; with `rankInfo` to the
  // ranker's.
  void UpdateArenaTeamSlot(int32_t index, const Shared<::CharData>& chardata, bool viewInfo, bool rankInfo);
  void UpdateArenaEnemyDetial(int32_t index, const Shared<::CharData>& chardata);
  void UpdateLobbyBgCharSlot(const Shared<::CharData>& charData, int32_t placementSlotIndex);  // -1: in none
  void UpdateFacilityOperationSlot(const Shared<::CharData>& charData,
                                   const Callback<void(SceneObject*)>& onClick);
  void UpdateArenaTowerFriendCharSlot(int32_t index, const Shared<::CharData>& charData, bool selected,
                                      int32_t selectCharIndex);

  void SetSynastry(int32_t targetCharTID, const Shared<TeamCharData>& teamCharData = nullptr);

  void OnClick_Slot();
  void OnBtnShowFriendCharDetail();
  OPERATIONS(OnClick_Slot, OnBtnShowFriendCharDetail)

 private:
  enum class Touch { Nothing, StandInLobby, ChooseFriend, ShowCharacter, ShowRanker, ShowEnemy, Work };
  void Begin(Touch touch, int32_t index, const Shared<::CharData>& chardata);
  void ShowPlace(int32_t place);  // -1 for none
  void FillPlace() const;
  void ShowCharacterInfo() const;
  void ShowDetail(eRankUserType kind) const;
  bool IsForTower() const;

  Touch touch_ = Touch::Nothing;
  int32_t index_ = 0;
  Callback<void(SceneObject*)> onWork_;
};
