#pragma once
// UIUserIconSeletePopup: the icons that can stand beside the player's name. Those that aren't owned yet can
// be looked at, unless they are a surprise.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "requests/Request.h"

using UserIcon = GameTable::UserMark::Param;

class UIUserIconSeletePopup : public FComponent {
  CLASS(UIUserIconSeletePopup, FComponent)

  Ref<FList> UserIconListInstance;

  // --- The selected one
  Ref<Picture> kUserIconTex;
  Ref<Label> kGetLabel, kGetDescLabel;  // its name, and what it is
  Ref<Label> kConceptDescLabel;         // how one gets it
  Ref<Button> kChangeBtn;
  FIELDS((UserIconListInstance, "_UserIconListInstance"), kUserIconTex, kGetLabel, kGetDescLabel,
         kConceptDescLabel, kChangeBtn)

  void SetSeleteID(int32_t id);

  void OnClick_ChangeBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ChangeBtn, OnClick_BackBtn)

  void OnClickClose() override;  // all icons have been seen then
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateUserIconListSlot(int32_t index, SceneObject* row);
  int32_t GetUserIconElementCount() { return static_cast<int32_t>(icons_.size()); }
  void OnNetChangeUserMark(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  std::vector<const UserIcon*> icons_;
  int32_t seletemarkid_ = 0;
};

class UIUserIconListSlot : public FSlot {
  CLASS(UIUserIconListSlot, FSlot)

  Ref<Picture> kIcoTex;
  Ref<Sprite> kSelSpr, kLockSpr;
  FIELDS(kIcoTex, kSelSpr, kLockSpr)

  void UpdateSlot(const UserIcon& icon, int32_t seletemarkid);

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  int32_t id_ = 0;
};
