/*
 * Declares three parts that sit inside one another: the popup's list hosts the rows, a row hosts
 * two lists, and a cell of those shows one face. The popup keeps no chart data and reads the
 * client table on each callback, while a row keeps its two groups of characters between callbacks.
 */
#pragma once
// UICharTypeChartPopup: for each character, whom it beats in the arena and who beats it.

#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

// One of the faces in a row.
class UIAdvantageListSlot : public FSlot {
  CLASS(UIAdvantageListSlot, FSlot)

  Ref<Picture> kCharIcoTex;
  FIELDS(kCharIcoTex)

  void UpdateSlot(const GameTable::Character::Param& character);
};

class UICharTypeChartListSlot : public FSlot {
  CLASS(UICharTypeChartListSlot, FSlot)

  Ref<Picture> kCharTex;
  Ref<Label> kNameLabel, kTypeLabel;
  Ref<FList> advantageList, disAdvantageList;
  FIELDS(kCharTex, kNameLabel, kTypeLabel, (advantageList, "_advantageList"),
         (disAdvantageList, "_disAdvantageList"))

  void UpdateSlot(const GameClientTable::HelpCharInfo::Param& chart);
  void onCreated() override;

 private:
  using Characters = std::vector<const GameTable::Character::Param*>;
  int32_t CountStrong() { return static_cast<int32_t>(strong_.size()); }
  int32_t CountWeak() { return static_cast<int32_t>(weak_.size()); }
  void UpdateStrong(int32_t index, SceneObject* cell) { Fill(strong_, index, cell); }
  void UpdateWeak(int32_t index, SceneObject* cell) { Fill(weak_, index, cell); }
  // Static because the group is passed in: the same code fills faces for strong_ and weak_.
  static void Fill(const Characters& characters, int32_t index, SceneObject* cell);

  // Set together by UpdateSlot and read by the callbacks of the two lists. They hold plain
  // pointers to character records, which the row does not own.
  Characters strong_, weak_;
};

class UICharTypeChartPopup : public FComponent {
  CLASS(UICharTypeChartPopup, FComponent)

  Ref<FList> CharTypeChartListInstance;
  FIELDS((CharTypeChartListInstance, "_CharTypeChartListInstance"))

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  int32_t Count();
  void UpdateRow(int32_t index, SceneObject* cell);
};
