#pragma once
// Rows of the home panel's notice board.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/characters.h"
#include "state/records/places.h"

// Something that can be done now; a tap leads there.
class UIMainNoticeListSlot : public FSlot {
  CLASS(UIMainNoticeListSlot, FSlot)

  Ref<Sprite> kBGSpr, kSelSpr;  // hidden here
  Ref<Label> kTextLabel;
  FIELDS(kBGSpr, kSelSpr, kTextLabel)

  void UpdateSlot(int32_t index, const NoticeBaseData& data);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void ShowCharInfo(int32_t tab) const;
  void ShowCard(std::string_view popup) const;
  void ShowWeapon(std::string_view popup) const;
  void ShowBookEntry() const;

  int32_t index_ = 0;
  NoticeBaseData data_;
};

// A boost of the account with the time it has left. One that has ended takes itself off the account.
class UIMainNoticeBuffListSlot : public FSlot {
  CLASS(UIMainNoticeBuffListSlot, FSlot)

  Ref<Label> kBuffNameLabel;
  Ref<Label> kBuffEndTimeLabel;
  FIELDS(kBuffNameLabel, kBuffEndTimeLabel)

  void UpdateSlot(Shared<BuffEffectData> data);  // null for none
  void SetUserBuffEndTime();

  void onFrame() override { SetUserBuffEndTime(); }

 private:
  Shared<BuffEffectData> data_;
};
