/*
 * Draws one character cell for several screens and decides what a touch on it does. Each screen
 * calls the Update method of its form; Begin clears the marks of earlier forms, stores touch_ and
 * index_ and draws the face, and the form then switches on what it needs. OnClick_Slot later
 * chooses by touch_: it calls back into the screen that owns the cell, opens a choice for an empty
 * place, or leaves values on the board and opens another screen.
 */
#include "lobby/characters/pickers/UIUserCharListSlot.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/characters/list/UICharListSlot.h"
#include "lobby/characters/pickers/UIMainCharSetPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/arena_power.h"
#include "rules/type_chart.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserCharListSlot)

using enum eCharSelectFlag;

static UIValue& board() { return *UIValue::Instance(); }
template <class T>
static T* onObject(const SceneObject* object) {
  if (!object) return nullptr;
  for (const auto& component : object->components())
    if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

// --- Forms

void UIUserCharListSlot::Begin(Touch touch, int32_t index, const Shared<::CharData>& chardata) {
  touch_ = touch;
  index_ = index;
  // A cell can be drawn again for another character or form, so a mark left on here would show on
  // the wrong one.
  for (const Widget* mark : std::initializer_list<const Widget*>{
           kBGMESpr, kSelSpr, kSynastrySpr, kArenaSlotPosLabel, SprSelectedFriendChar, SprLobbyBgCharSlot})
    setActive(mark, false);
  setActive(BtnShowFriendCharDetail, touch == Touch::ChooseFriend);
  ShowPlace(-1);
  CharacterFace::UpdateSlot(chardata, touch == Touch::StandInLobby || touch == Touch::Work);
}

void UIUserCharListSlot::UpdateSlot(const TimeAttackClearData& record) {
  const auto character = account().GetCharData(record.CharCUID);
  // Returns before Begin, so for a character the account doesn't have the cell stays as it was.
  if (!character || !character->TableData) return;
  Begin(Touch::Nothing, 0, character);
  ShowIcon(character->TableData, character->TableData->InitCostume);
  setActive(kBGSpr, false);
  setActive(kBGMESpr, true);
  setActive(kGradeSpr, false);
  setActive(kLevelLabel, false);
}

void UIUserCharListSlot::UpdateArenaTeamSlot(int32_t index, const Shared<::CharData>& chardata, bool viewInfo,
                                             bool rankInfo) {
  constexpr int32_t kFirstPlace = 1485;
  // A TableID of 0 counts as empty too, and Begin then gets null in its place.
  const bool isEmpty = !chardata || chardata->TableID == 0;
  Begin(viewInfo   ? Touch::ShowCharacter
        : rankInfo ? Touch::ShowRanker
                   : Touch::Nothing,
        index, isEmpty ? nullptr : chardata);
  if (!rankInfo) ShowPlace(index);
  setActive(kArenaSlotPosLabel, isEmpty && viewInfo);
  // Each place has its own text: index 2 takes 1485 + 2 = 1487.
  FLocalizeString::SetLabel(kArenaSlotPosLabel, kFirstPlace + index);
}

void UIUserCharListSlot::UpdateArenaEnemyDetial(int32_t index, const Shared<::CharData>& chardata) {
  UpdateArenaTeamSlot(index, chardata, false, false);
  // Has to come last: with both flags false, Begin has just set Touch::Nothing.
  touch_ = Touch::ShowEnemy;
}

void UIUserCharListSlot::UpdateLobbyBgCharSlot(const Shared<::CharData>& charData,
                                               int32_t placementSlotIndex) {
  Begin(Touch::StandInLobby, 0, charData);
  setActive(kLevelLabel, false);
  // Negative means that the character stands in no place. Places count from 0 and sprite names
  // from 1, so place 0 takes ico_Mainchara_number1.
  setActive(SprLobbyBgCharSlot, placementSlotIndex >= 0);
  if (SprLobbyBgCharSlot)
    SprLobbyBgCharSlot->setSpriteName(fillIn("ico_Mainchara_number{0}", placementSlotIndex + 1));
}

void UIUserCharListSlot::UpdateFacilityOperationSlot(const Shared<::CharData>& charData,
                                                     const Callback<void(SceneObject*)>& onClick) {
  Begin(Touch::Work, 0, charData);
  onWork_ = onClick;
}

void UIUserCharListSlot::UpdateArenaTowerFriendCharSlot(int32_t index, const Shared<::CharData>& charData,
                                                        bool selected, int32_t selectCharIndex) {
  Begin(Touch::ChooseFriend, index, charData);
  setActive(kSelSpr, selectCharIndex == index);
  setActive(SprSelectedFriendChar, selected);
  ShowLent(true);
  if (!charData || !charData->TableData) return;
  const std::vector<int64_t> team = GameSupport::GetArenaTowerTeamCharList();
  // Looks for the character in the tower team: in a team of {4, 9, 6} the one with CUID 9 is at
  // place 1 and its label reads 2. A CUID of 0 is never taken for a member.
  const auto place = std::ranges::find(team, charData->CUID);
  if (charData->CUID != 0 && place != team.end()) ShowPlace(static_cast<int32_t>(place - team.begin()));
}

void UIUserCharListSlot::ShowPlace(int32_t place) {
  setActive(kSlotSpr, place >= 0);
  setActive(kSlotLabel, place >= 0);
  FLocalizeString::SetLabel(kSlotLabel, fillIn("{0}", place + 1));
}

void UIUserCharListSlot::SetSynastry(int32_t targetCharTID, const Shared<TeamCharData>& teamCharData) {
  using GameSupport::Advantage;
  const int32_t target =
      teamCharData && teamCharData->CharData ? teamCharData->CharData->TableID : targetCharTID;
  const Advantage advantage =
      CharData() && target != 0 ? GameSupport::GetAdvantage(CharData()->TableID, target) : Advantage::None;
  // Begin switches this mark off, so SetSynastry has to be called after the Update method.
  setActive(kSynastrySpr, advantage != Advantage::None);
  if (kSynastrySpr && advantage != Advantage::None)
    kSynastrySpr->setSpriteName(advantage == Advantage::Strong ? "ico_Advantage" : "ico_Disadvantage");
}

// --- Touches

bool UIUserCharListSlot::IsForTower() const {
  return CharSelectFlag == ARENATOWER || CharSelectFlag == ARENATOWER_STAGE;
}

void UIUserCharListSlot::OnClick_Slot() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  const bool isThere = CharData() && CharData()->TableID != 0;
  switch (touch_) {
    case Touch::Nothing: return;
    case Touch::StandInLobby:
      if (auto* places = onObject<UIMainCharSetPopup>(ParentGO); places && isThere)
        places->SelectLobbyBgChar(CharData());
      return;
    case Touch::ChooseFriend:
      if (!isThere) return;
      // Only an active picker is told; the mark below is set at once in either case, and the next
      // update sets it from selectCharIndex.
      if (auto* picker = dynamic_cast<CharCellHost*>(lobby->GetActiveUI("ArenaCharSeletePopup")))
        picker->SelectChar(index_);
      return setActive(kSelSpr, true);
    case Touch::ShowCharacter: return isThere ? ShowCharacterInfo() : FillPlace();
    case Touch::ShowRanker:
      if (auto* row = onObject<RankingRow>(ParentGO); row && isThere) row->ShowRanker(index_);
      return;
    case Touch::ShowEnemy:
      if (isThere) ShowDetail(eRankUserType::ARENA_ENEMY);
      return;
    case Touch::Work: return onWork_ ? onWork_(object()) : void();
  }
}

void UIUserCharListSlot::FillPlace() const {
  if (IsForTower()) return GameSupport::ShowCharSeletePopupArenaTower(index_, CharSelectFlag);
  // With a flag that is neither for the tower nor ARENA, a touch on an empty place does nothing.
  if (CharSelectFlag == ARENA) GameSupport::ShowArenaMemberChoice(index_);
}

void UIUserCharListSlot::ShowCharacterInfo() const {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  using enum eArenaToCharInfoFlag;
  // The using above hides the file's names of eCharSelectFlag in this method, so a bare ARENATOWER
  // is the value for the board and the other enum must be spelled out.
  eArenaToCharInfoFlag from = CharSelectFlag == eCharSelectFlag::ARENATOWER         ? ARENATOWER
                              : CharSelectFlag == eCharSelectFlag::ARENATOWER_STAGE ? ARENATOWER_STAGE
                                                                                    : ARENA_MAIN;
  if (lobby->IsActiveUI("ArenaBattleConfirmPopup")) {
    lobby->HideUI("ArenaBattleConfirmPopup");
    // Whether FriendPopup is open tells a friend battle from an enemy search, so it is asked
    // before that popup is closed.
    from = lobby->IsActiveUI("FriendPopup") ? FRIEND_BATTLE : ARENA_ENEMY_SEARCH;
    if (from == FRIEND_BATTLE) lobby->HideUI("FriendPopup", false);
  }
  // A friend's character opens the detail screen instead of the panel, and from is not used; the
  // popups above are closed by then all the same.
  if (GameSupport::IsFriend(CharData()->CUID)) return ShowDetail(eRankUserType::ARENATOWER_FRIEND);
  board().SetValue<EParamType::ArenaCharInfoFlag>(toNumber(from));
  board().SetValue<EParamType::CharSelUID>(CharData()->CUID);
  board().SetValue<EParamType::CharSelTableID>(CharData()->TableID);
  lobby->SetPanelType(ePANELTYPE::CHARINFO);
}

void UIUserCharListSlot::ShowDetail(eRankUserType kind) const {
  board().SetValue<EParamType::RankUserType>(toNumber(kind));
  // The board is filled before ShowUI because the popup finds its character by these values when
  // it is shown. The place serves for the arena kinds, the CUID for a friend, whose character must
  // not be null here.
  board().SetValue<EParamType::ArenaTeamCharSlot>(index_);
  if (kind == eRankUserType::ARENATOWER_FRIEND)
    board().SetValue<EParamType::ArenaTowerFriendCUID>(CharData()->CUID);
  LobbyUIManager::Instance()->ShowUI("UserCharDetailPopup");
}

void UIUserCharListSlot::OnBtnShowFriendCharDetail() {
  // ShowDetail reads the CUID without a test, so the character is checked here.
  if (!CharData() || !CharData()->TableData) return;
  ShowDetail(eRankUserType::ARENATOWER_FRIEND);
}
