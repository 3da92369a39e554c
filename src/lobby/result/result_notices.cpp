// What a stage has opened: kinds of stages, and what the character's new level allows.

#include "core/CurrentGameConfig.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/result/level_notices.h"
#include "lobby/shell/NoticePopup.h"

void UIBattleResultPopup::NotiCheck() {
  // By place in GameConfig.StageTypeOpenIDList.
  constexpr std::pair<size_t, int32_t> kKinds[] = {{3, 4104}, {4, 4105}, {5, 4103}, {6, 4106}};
  const auto& opening = CurrentGameConfig().StageTypeOpenIDList;
  if (account().bFastStageClear)
    for (const auto& [kind, text] : kKinds)
      if (kind < opening.size() && opening[kind] == stage_->ID)
        NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, text);
  if (character_) NoticeNewLevels(*character_, char_.growth().beforeLevel, char_.growth().afterLevel);
}
