#pragma once
// InputFieldPopup: asks the player for one text, such as a name. What isn't new, is empty, too long or holds
// a forbidden word is refused; an accepted text is fetched in the callback, which closes the popup by that:
//
//   InputFieldPopup::Show(title, text, name, 10, 5, false, {this, &ProfilePopup::OnName});
//   void ProfilePopup::OnName() { Rename(InputFieldPopup::GetInputTextWithClose()); }
//
// Lengths count UTF-16 units. UIInputFieldPopup is its screen.

#include <memory>
#include <string>

#include "assets/tables/CommandCheckListTable.h"
#include "core/FComponent.h"
#include "core/UIText.h"
#include "engine/ui/text_input.h"

class UIInputFieldPopup;

class InputFieldPopup {
 public:
  // The field takes `addLength` more than `strLength`, so that a text that is too long can be told.
  static void Show(UIText strTitle, UIText strDesc, const std::string& originStr, int32_t strLength,
                   int32_t addLength, bool multiLine, const Callback<void()>& okCallBack);
  static std::string GetInputText();
  static std::string GetInputTextWithClose();
  static UIInputFieldPopup* GetInputFieldPopup();  // null outside the lobby
};

class UIInputFieldPopup : public FComponent {
  CLASS(UIInputFieldPopup, FComponent)

  using OnClickOKCallBack = Callback<void()>;

  Ref<Label> kTitleLb, kDescLb;
  Ref<TextInput> kInputField;
  Ref<Label> kInputFieldLb;  // several lines high when the text may have some
  Ref<Button> kOkBtn, kCancelBtn;
  FIELDS(kTitleLb, kDescLb, kInputField, kInputFieldLb, kOkBtn, kCancelBtn)

  void InitInputFieldPopup(const std::string& strTitle, const std::string& strDesc,
                           const std::string& originStr, int32_t strLength, int32_t addLength, bool multiLine,
                           const OnClickOKCallBack& okCallBack);
  std::string GetInputText() const { return kInputField ? kInputField->value() : std::string(); }
  bool CheckCommand(const std::string& str) const;  // it holds a forbidden word

  void OnClickOKBtn();
  void OnClickCancelBtn() { OnClickClose(); }
  OPERATIONS(OnClickOKBtn, OnClickCancelBtn)

  void OnClickClose() override;
  void onHidden() override;

 private:
  std::string title_;
  std::string originStr_;
  int32_t strLength_ = 0;
  OnClickOKCallBack successCallBack;
  std::shared_ptr<const CommandCheckListTable> m_keywordTable;  // while the popup is open
};
