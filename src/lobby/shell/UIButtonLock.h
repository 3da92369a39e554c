#pragma once
// UIButtonLock: keeps a button closed until the account is far enough, and tells why when it is tapped. The
// lock is decided whenever the button is shown.

#include "core/prelude.h"
#include "engine/ui/label.h"

class UIButtonLock : public Component {
  CLASS(UIButtonLock, Component)

  NESTED_ENUM(eLOCKSHOWTYPE, int32_t, HIDE = 0, LOCKICON = 1)  // what is locked hides, or bears a lock
  NESTED_ENUM(eLOCKCHECKTYPE, int32_t, RANK = 0, CHAPTERCLEAR = 1, STAGECLEAR = 2)

  eLOCKSHOWTYPE kLockType = eLOCKSHOWTYPE::HIDE;
  eLOCKCHECKTYPE kCheckType = eLOCKCHECKTYPE::RANK;
  int32_t kCheckValue = 0;  // the level, or the stage that must be cleared
  Ref<SceneObject> kLock;
  Ref<Label> kLockLabel;
  Event<> onClick;  // of the open button
  FIELDS(kLockType, kCheckType, kCheckValue, kLock, kLockLabel, onClick)

  void Init();
  bool IsLock() const { return islock_; }
  bool IsCheckLock() const;
  bool OnLock() const;  // whether it is locked; then the player is told why
  void OnClick_Button();
  OPERATIONS(OnClick_Button)

  void onShown() override;

 private:
  std::string Reason(int32_t firstText) const;
  bool islock_ = false;
};
