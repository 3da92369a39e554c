#pragma once
// UISkillListSlot: one of the four places for skills that a character takes into battle, with its skill, or
// with what opens it.

#include "core/widgets/FSlot.h"
#include "lobby/characters/skills/skill_looks.h"

class UISkillListSlot : public FSlot {
  CLASS(UISkillListSlot, FSlot)

  // Chosen from here; only shown; of somebody else's character.
  NESTED_ENUM(ePOS, int32_t, EQUIPED = 0, VIEW = 1, RANKING = 2)

  Ref<Sprite> kSkillSlotSpr, kSkillNameSpr;  // with a skill: its back and its sign
  Ref<Label> kSkillNameLabel;
  std::vector<Ref<Sprite>> kOpenOnList, kOpenOffList;  // conditions that are met and that aren't
  Ref<Sprite> kEmptySpr;
  Ref<Label> kSlotLabel;
  Ref<Sprite> kNumberSpr;
  Ref<Label> kNumberLabel;
  Ref<SceneObject> kLock;
  Ref<Label> kLockLevelLabel;
  FIELDS(kSkillSlotSpr, kSkillNameSpr, kSkillNameLabel, kOpenOnList, kOpenOffList, kEmptySpr, kSlotLabel,
         kNumberSpr, kNumberLabel, kLock, kLockLevelLabel)

  void UpdateSlot(ePOS pos, int32_t index, const Shared<PassiveData>& skill,
                  const Shared<CharData>& character, const SharedList<CardData>& cards, bool bmine);
  bool IsLocked() const { return isLocked_; }

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  bool IsOpen() const;
  void ShowLock();
  void ShowSkill(const PassiveData& skill, const SharedList<CardData>& cards);
  void NoteOpening(bool isEmpty);
  void OfferMembership() const;
  Routine ShowEffect();

  ePOS pos_ = ePOS::EQUIPED;
  int32_t index_ = -1;
  bool isMine_ = true;
  bool isLocked_ = false;
  Shared<CharData> chardata_;
  Ref<SceneObject> effect_;
};

// The four skills of a character, each in its place. `screen` owns the cells; `cards` are those of a
// character of somebody else.
void ShowEquippedSkills(std::span<const Ref<UISkillListSlot>> cells, UISkillListSlot::ePOS pos,
                        const Shared<CharData>& character, SceneObject* screen,
                        const SharedList<CardData>& cards = {});
