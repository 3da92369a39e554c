/*
 * Lets the player choose which characters stand in the lobby. Renewal copies the account's
 * characters and draws the places from the account's list of character ids. A touch on a place
 * goes to SelectPlace, which remembers it and opens the list; a touch on a list cell comes back
 * through SelectLobbyBgChar. Filling and emptying a place both send the whole list of places, and
 * the screens are drawn anew only when OnChangeBgChar gets a result of 0.
 */
#include "lobby/characters/pickers/UIMainCharSetPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/characters.h"
#include "rules/lobby_places.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIMainCharSetPopup)
SCREEN_LAYOUT(UIMainCharSetPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static const std::vector<int64_t>& places() { return account().UserData->ArrLobbyBgCharUid; }
template <class T>
static T* at(const std::vector<Ref<T>>& widgets, size_t place) {
  return place < widgets.size() ? widgets[place].get() : nullptr;
}

void UIMainCharSetPopup::onCreated() {
  Super::onCreated();
  if (!CharSlotList) return;
  CharSlotList->EventUpdate = {this, &UIMainCharSetPopup::UpdateCharSlotList};
  CharSlotList->EventGetItemCount = {this, &UIMainCharSetPopup::GetCharListCount};
}

void UIMainCharSetPopup::onShown() {
  HideList();
  Super::onShown();
}

void UIMainCharSetPopup::HideList() {
  setActive(SprSelect, false);
  Utility::SetActive(CharListPopup, false);
}

// --- The places

void UIMainCharSetPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  mListCharData_ = account().CharList;
  // Goes from the last place to the first and moves each character found to the front, so the list
  // ends up in the order of the places. With places {7, 0, 9} and characters {5, 9, 7}: 9 gives
  // {9, 5, 7}, the 0 is shown empty, 7 gives {7, 9, 5}.
  for (size_t place = places().size(); place-- > 0;) {
    const int64_t uid = places()[place];
    const auto found = std::ranges::find(mListCharData_, uid, [](const auto& who) { return who->CUID; });
    const bool isThere = uid > 0 && found != mListCharData_.end();
    if (isThere) std::rotate(mListCharData_.begin(), found, found + 1);
    ShowPlace(place, isThere ? mListCharData_.front().get() : nullptr);
  }
}

void UIMainCharSetPopup::ShowPlace(size_t place, const CharData* character) {
  const auto* row = character ? character->TableData : nullptr;
  Picture* picture = at(ArrTexChar, place);
  setActive(picture, row != nullptr);
  if (picture)
    picture->setTexture(row ? GameSupport::LoadIcon(fillIn("Icon/Char/ListSlot/ListSlot_{0}_{1}.png",
                                                           row->Icon, character->EquipCostumeID))
                            : nullptr);
  Utility::SetActive(at(kFavorObjList, place), row != nullptr);
  FLocalizeString::SetLabel(at(kFavorLabelList, place), row ? fillIn("{0}", character->FavorLevel) : "");
  const auto* buff = row ? Rows().FindBuff(row->PreferenceBuff) : nullptr;
  FLocalizeString::SetLabel(at(kFavorBuffLabelList, place),
                            buff ? FLocalizeString::Instance()->GetText(buff->Name) : "");
  const auto* level = row ? GameSupport::rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group,
                                               row->PreferenceLevelGroup, character->FavorLevel)
                          : nullptr;
  // The lock goes away only at a level whose row has a negative Exp; an empty place has no row and
  // so keeps it.
  Utility::SetActive(at(kFavorLockObjList, place), !level || level->Exp >= 0);
}

void UIMainCharSetPopup::SelectPlace(int32_t place) {
  mSelectedSlotIndex_ = place;
  const Picture* picture = at(ArrTexChar, static_cast<size_t>(place));
  Utility::SetActive(CharListPopup, true);
  // ShowPlace left the picture active only for a filled place, so its state tells whether there is
  // someone to remove. The first place can't be emptied.
  setActive(BtnRemoveChar, place != 0 && picture && picture->object()->activeSelf());
  if (SprSelect && picture) {
    SprSelect->object()->setParent(picture->object()->parent());
    Utility::InitTransform(SprSelect->object());
    setActive(SprSelect, true);
  }
  if (CharSlotList) CharSlotList->UpdateList();
}

void UIMainCharSetPopup::UpdateCharSlotList(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIUserCharListSlot>();
  if (!slot || index < 0 || index >= GetCharListCount()) return;
  const auto& character = mListCharData_[static_cast<size_t>(index)];
  // The cell looks for this popup on ParentGO when it is touched and calls SelectLobbyBgChar on
  // it.
  slot->ParentGO = object();
  slot->UpdateLobbyBgCharSlot(character, account().UserData->GetLobbyBgCharSlotIndex(character->CUID));
}

// --- Changes

void UIMainCharSetPopup::SelectLobbyBgChar(const Shared<CharData>& character) {
  constexpr int32_t kMainStays = 1729;
  const auto place = static_cast<size_t>(mSelectedSlotIndex_);
  // Until a place is touched the index is -1, which turns into a huge size_t and fails the range
  // check.
  if (!character || place >= places().size() || places()[place] == character->CUID) return;
  // The first place must keep a character, so the main one can't move to an empty place. With {7,
  // 0, 9}, 7 is refused for place 1 but sent for place 2.
  if (character->CUID == places()[0] && places()[place] == 0) return MessageToastPopup::Show(kMainStays);
  Send(GameSupport::WithCharacterAt(places(), mSelectedSlotIndex_, character->CUID));
}

void UIMainCharSetPopup::OnBtnRemoveChar() {
  const auto place = static_cast<size_t>(mSelectedSlotIndex_);
  if (place != 0 && place < places().size() && places()[place] != 0)
    Send(GameSupport::WithoutCharacterAt(places(), mSelectedSlotIndex_));
}

void UIMainCharSetPopup::Send(const std::vector<int64_t>& places) {
  Send_ReqChangeLobbyBgChar(places, {this, &UIMainCharSetPopup::OnChangeBgChar});
}

void UIMainCharSetPopup::OnChangeBgChar(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the list stays open and the places stay as drawn.
  if (result != 0) return;
  LobbyView::Instance().ChangeMainChar();
  HideList();
  Renewal();
  for (const char* screen : {"TopPanel", "CharMainPanel", "UserInfoPopup"})
    LobbyUIManager::Instance()->Renewal(screen);
}
