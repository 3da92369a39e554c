#include "lobby/shell/UIButtonLock.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIButtonLock)

// Three texts each, in the order of eLOCKCHECKTYPE: what the lock says, and what a tap on it does.
static constexpr int32_t kLockTexts = 410;

// A store's tester sees everything open, from the first level on.
void UIButtonLock::onShown() {
  if (AppMgr::Instance()->Review) {
    kCheckType = eLOCKCHECKTYPE::RANK;
    kCheckValue = 1;
  }
  Init();
}

void UIButtonLock::Init() {
  islock_ = IsCheckLock();
  FLocalizeString::SetLabel(kLockLabel, "");
  if (kLockType == eLOCKSHOWTYPE::HIDE) return object()->setActive(!islock_);
  if (kLock) kLock->setActive(islock_);
  if (islock_) FLocalizeString::SetLabel(kLockLabel, Reason(kLockTexts));
}

bool UIButtonLock::IsCheckLock() const {
  if (kCheckType == eLOCKCHECKTYPE::RANK) return account().UserData->Level < kCheckValue;
  return std::none_of(account().StageClearList.begin(), account().StageClearList.end(),
                      [this](const auto& cleared) { return cleared->TableID == kCheckValue; });
}

// Empty for a stage that doesn't exist.
std::string UIButtonLock::Reason(int32_t firstText) const {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const int32_t text = firstText + toNumber(kCheckType);
  if (kCheckType == eLOCKCHECKTYPE::RANK) return texts.GetText(text, kCheckValue);
  const auto* stage = Rows().FindStage(kCheckValue);
  if (!stage) return {};
  return kCheckType == eLOCKCHECKTYPE::CHAPTERCLEAR ? texts.GetText(text, stage->Chapter)
                                                    : texts.GetText(text, texts.GetText(stage->Name));
}

bool UIButtonLock::OnLock() const {
  if (!islock_) return false;
  if (const std::string reason = Reason(toNumber(eTEXTID::NEEDS_RANK)); !reason.empty())
    MessageToastPopup::Show(reason);
  return true;
}

void UIButtonLock::OnClick_Button() {
  if (!OnLock()) onClick();
}
