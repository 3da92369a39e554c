#pragma once
// UIHowToBeStrongV2Popup: the growth guide as the menu opens it, and the lobby after a failed stage. Its main
// page has a list for each group.

#include "core/widgets/FList.h"
#include "lobby/shell/GrowthGuide.h"

class UIHowToBeStrongV2Popup : public GrowthGuide {
  CLASS(UIHowToBeStrongV2Popup, GrowthGuide)

  Ref<FList> HelpCharacterList, HelpSupporterList, HelpWeaponList, HelpGemList;
  Ref<FList> HelpDetailList;  // the topics of the current group
  FIELDS(HelpCharacterList, HelpSupporterList, HelpWeaponList, HelpGemList, HelpDetailList)

  void SetState(eSTATE e, int32_t selete) override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 protected:
  bool CanAct(const Topic& topic) const override;

 private:
  std::array<FList*, 4> GroupLists() const;
  const std::vector<const Topic*>& Topics(int32_t group) const;
  void UpdateGroupSlot(int32_t index, SceneObject* slot, int32_t group);
  int32_t GetGroupCount(int32_t group) { return static_cast<int32_t>(Topics(group).size()); }
  void UpdateDetailListSlot(int32_t index, SceneObject* slot);
  int32_t GetDetailCount() { return GetGroupCount(toNumber(CurState())); }

  std::array<std::vector<const Topic*>, 5> topics_;  // by group; none for the main page
};

// A topic in the guide's lists, or a tab of the popup that trades things in.
class UIHowToBeStrongListSlot : public FSlot {
  CLASS(UIHowToBeStrongListSlot, FSlot)

  Ref<Label> kNameLabel;
  Ref<Label> kEnableLabel;
  Ref<Sprite> kNoticeSpr;  // the character can act on it now
  Ref<Sprite> kDisableSpr, kEnableSpr;
  FIELDS(kNameLabel, kEnableLabel, kNoticeSpr, kDisableSpr, kEnableSpr)

  void UpdateSlot(int32_t index, const GrowthGuide::Topic* topic);
  void UpdateDetailSlot(int32_t index, const GrowthGuide::Topic* topic);  // beside the topic that is shown
  void UpdateSlot(int32_t index, int32_t selectIndex, const std::string& title);
  void SetNotice();
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  GrowthGuide* Guide() const { return ParentGO ? ParentGO->get<GrowthGuide>() : nullptr; }

  int32_t index_ = 0;
  const GrowthGuide::Topic* topic_ = nullptr;
};
