#pragma once
// UICharListSlot: a character in a list, owned or not. Its place decides which marks it gets and what a touch
// does; in lists to choose from that is the matter of their screen, a CharCellHost.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "net/records/PktMsgType.h"
#include "state/records/characters.h"

// A component of the object that the cells' ParentGO names.
class CharCellHost {
 public:
  virtual ~CharCellHost() = default;
  virtual int32_t SelectedChar() const = 0;  // index in its list; -1 for none
  virtual void SelectChar(int32_t index) = 0;
  virtual void OnSecretTriesBack(int32_t /*index*/) {}  // of that character, for a ticket
};

class UICharListSlot : public FSlot {
  CLASS(UICharListSlot, FSlot)

  NESTED_ENUM(ePos, int32_t, Main = 0, SeletePopup = 1, BookCharList = 2, SeleteArenaPopup = 3,
              SeleteArenaTowerPopup = 4, SecretQuest = 5)

  // --- Set by the template; it may lack any of them
  Ref<Sprite> kBGFriend, kBGSpr, kBGDisSpr;  // lent by a friend, owned, not owned
  Ref<Sprite> kSelSpr;
  Ref<Picture> kIconSpr;
  Ref<Sprite> kGradeSpr;
  Ref<Label> kLevelLabel;
  Ref<Sprite> kMainCharSpr;  // its place in the lobby
  Ref<SceneObject> kGet;     // how to get it
  Ref<Label> kGetLabel;
  Ref<Sprite> kNoticeSpr;
  Ref<Sprite> kSlotbgSpr;  // its place in a team
  Ref<Label> kSlotLabel;
  Ref<Sprite> kNameSpr;
  Ref<Label> kNameLabel;  // in place of a drawn name
  Ref<SceneObject> kFavorObj;
  Ref<Label> kFavorLabel;
  Ref<Sprite> kSecretDisSpr;  // it has no tries left
  Ref<Button> kSecretStageBtn;
  FIELDS(kBGFriend, kBGSpr, kBGDisSpr, kSelSpr, kIconSpr, kGradeSpr, kLevelLabel, kMainCharSpr, kGet,
         kGetLabel, kNoticeSpr, kSlotbgSpr, kSlotLabel, kNameSpr, kNameLabel, kFavorObj, kFavorLabel,
         kSecretDisSpr, kSecretStageBtn)

  void UpdateSlot(ePos pos, int32_t index, const GameTable::Character::Param* tabledata);
  // Somebody whom the account has or friends lent, for the arena's tower.
  void UpdateSlot(ePos pos, int32_t index, const Shared<CharData>& data, int32_t selectedCharIndex,
                  bool withoutFriendChar);
  void SetSecretStageDisable(ePos pos, bool disable);

  void OnClick_Slot();
  void OnClick_Retry();
  OPERATIONS(OnClick_Slot, OnClick_Retry)

 private:
  void Begin(ePos pos, int32_t index, const Shared<CharData>& data, const GameTable::Character::Param* row);
  void ShowOwned();
  void ShowMissing();
  void ShowGrowth(int32_t grade, int32_t level);
  void ShowPlaceInTeam(const std::vector<int64_t>& team);
  bool HasNews() const;
  CharCellHost* Host() const;
  void OnMsg_Retry();
  void OnNetRetry(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  ePos pos_ = ePos::Main;
  int32_t index_ = 0;
  Shared<CharData> chardata_;  // none for one that isn't owned
  const GameTable::Character::Param* tabledata_ = nullptr;
};
