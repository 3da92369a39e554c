#pragma once
// NoticePopup: tells in the lobby that something has opened. Notices come one after another; a tap on one
// leads to the character that it is about.

#include <deque>

#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UINoticePopup : public FComponent {
  CLASS(UINoticePopup, FComponent)

  NESTED_ENUM(eTYPE, int32_t, TEXT = 0, SPR = 1, TEX = 2)  // its icon: none, a sprite, a texture
  // Where a tap leads: the number is that of the tab in the character's screen.
  NESTED_ENUM(eRUNTYPE, int32_t, NONE = 0, CHARWEAPON = 1, CHARSKILL = 2, CHARCARD = 3)

  Ref<Picture> kIconTex;
  Ref<Sprite> kIconSpr;
  Ref<Label> kTextLabel;
  Ref<Button> kBGBtn;
  FIELDS(kIconTex, kIconSpr, kTextLabel, kBGBtn)

  struct PopupData {
    eTYPE Type = eTYPE::TEXT;
    std::string Text;
    std::string Res;  // name of the icon
    eRUNTYPE RunType = eRUNTYPE::NONE;
    int64_t Value1 = 0;  // the character's unique id
    int32_t Value2 = 0;  // and its table id
  };
  void InitNoticePopup(const PopupData& notice);
  void OnClick_BG();
  OPERATIONS(OnClick_BG)

  void OnClickClose() override;
  void OnClose() override;

 private:
  void MakeRoomForIcon(bool hasIcon);
  void ShowIcon(const PopupData& notice);

  std::deque<PopupData> PopupList;
  PopupData shown_;
  bool hasIcon_ = true;  // as the template has it
};

class NoticePopup {
 public:
  static void ShowText(UINoticePopup::eTYPE type, UIText text, const std::string& res = {},
                       UINoticePopup::eRUNTYPE runtype = UINoticePopup::eRUNTYPE::NONE, int64_t value1 = 0,
                       int32_t value2 = 0);
  static UINoticePopup* GetNoticePopup();  // null outside the lobby
};
