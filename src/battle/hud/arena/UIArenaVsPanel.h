#pragma once
// UIArenaVsPanel: names the two who fight next. Their pictures come from the cameras of the arena.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class Player;

class UIArenaVsPanel : public FComponent {
  CLASS(UIArenaVsPanel, FComponent)

  struct sUICharInfo {
    Ref<Label> LbName, LbLevel, LbOrder;
    Ref<Sprite> SprGrade;
    FIELDS(LbName, LbLevel, LbOrder, SprGrade)
  };
  sUICharInfo UIPlayerInfo, UIOpponentInfo;
  FIELDS(UIPlayerInfo, UIOpponentInfo)

  bool IsBackButton() override { return false; }
  void Renewal(bool bChildren) override;

 private:
  static void Show(const sUICharInfo& info, const Player* fighter, int32_t order);
};
