#pragma once
// UIBookPage: one page of the collection book. Its arrows turn to the next and the last one, and go round.
// BookItemID on the board says whom or what it tells about.

#include <functional>

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/text_list.h"
#include "lobby/book/book_entries.h"

class UIBookPage : public FComponent {
  CLASS(UIBookPage, FComponent)

  Ref<Label> kNameLabel;
  Ref<TextList> kTextList;  // what the book tells
  Ref<Label> kBookNoLabel;
  Ref<Button> kArrow_LBtn, kArrow_RBtn;
  FIELDS(kNameLabel, kTextList, kBookNoLabel, kArrow_LBtn, kArrow_RBtn)

  void OnClick_Arrow_LBtn() { Turn(false); }
  void OnClick_Arrow_RBtn() { Turn(true); }
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_Arrow_LBtn, OnClick_Arrow_RBtn, OnClick_BackBtn)

  void InitComponent() override;
  void OnClickClose() override;
  void onShown() override;
  void onHidden() override;

 protected:
  virtual eBookGroup Group() const = 0;               // None: heroes, who have no entries
  virtual std::vector<int32_t> PagesInOrder() const;  // by default all of the group
  virtual const char* List() const { return "BookItemListPopup"; }

  static int32_t ItemID();
  void ShowTexts(int32_t name, int32_t text);
  static void ShowCredit(Label* label,
                         int32_t text);  // with the object above it, unless there is nobody to name
  // Nobody has a line for every occasion. `say` tells whether there was one; occasions count from 1.
  static void SaySomething(int32_t occasions, const std::function<bool(int32_t occasion)>& say);
  void ViewCharacter(const Widget* picture) const;

 private:
  void Turn(bool forward);
  std::vector<int32_t> pages_;
};
