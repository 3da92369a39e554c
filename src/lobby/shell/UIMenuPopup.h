#pragma once
// UIMenuPopup: the lobby's menu, a list of what has no button at home. The table Menu says what stands in it
// and in which builds; UIMenuListSlot is one entry.

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIMenuPopup : public FComponent {
  CLASS(UIMenuPopup, FComponent)

  Ref<FList> MenuListInstance;
  Ref<Button> kCloseBtn;
  FIELDS((MenuListInstance, "_MenuListInstance"), kCloseBtn)

  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CloseBtn)

  static std::vector<const GameClientTable::Menu::Param*> Listed();  // what this build has of the table

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateMenuListSlot(int32_t index, SceneObject* slot);
  int32_t GetMenuElementCount() { return static_cast<int32_t>(menulist_.size()); }

  std::vector<const GameClientTable::Menu::Param*> menulist_;
};

class UIMenuListSlot : public FSlot {
  CLASS(UIMenuListSlot, FSlot)

  NESTED_ENUM(eMENUTYPE, int32_t, NONE = 0, BOOK = 1, USER = 2, LOGIN = 3, HOWTOBESTRONG = 4, SETUP = 5,
              NOTICE = 6, ACCOUNTLINKING = 7, HELP = 8, INFO = 9, USE = 10, LANGUAGE = 11, TOTITLE = 12,
              EXIT = 13)

  Ref<Sprite> kBGSpr;
  Ref<Sprite> kIconSpr;
  Ref<Label> kTextLabel;
  Ref<Sprite> kNoticeSpr;  // red dot
  FIELDS(kBGSpr, kIconSpr, kTextLabel, kNoticeSpr)

  void UpdateSlot(int32_t index, const GameClientTable::Menu::Param* tabledata);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  bool HasNews() const;
  void OnMsg_ToTitle();
  void OnMsg_Exit();

  int32_t index_ = 0;
  const GameClientTable::Menu::Param* tabledata_ = nullptr;
};
