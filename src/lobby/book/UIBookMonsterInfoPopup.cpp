/*
 * Fills a book page with a monster's texts and has its figure built on the shared stage.
 * InitComponent finds the row and keeps it in monster_; Renewal only reads it, so InitComponent
 * has to run first, as it does when a page opens or turns.
 */
#include "lobby/book/UIBookMonsterInfoPopup.h"

#include "core/FLocalizeString.h"
#include "lobby/characters/RenderTargetChar.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookMonsterInfoPopup)
SCREEN_LAYOUT(UIBookMonsterInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIBookMonsterInfoPopup::InitComponent() {
  Super::InitComponent();
  monster_ = account().GameClientTable->FindBookMonster(ItemID());
  auto* stage = RenderTargetChar::Instance();
  if (!stage) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetFigure(ItemID());
}

void UIBookMonsterInfoPopup::Renewal(bool bChildren) {
  // Offsets from the row's Name: with a Name of 500 the credits are sought at 1500 and 2500, the
  // talk at 3500 and the description at 4500.
  constexpr int32_t kVoice = 1000, kDrawnBy = 2000, kWord = 3000, kText = 4000;  // behind the name
  constexpr int32_t kTribe = 10000;
  Super::Renewal(bChildren);
  if (!monster_) return;
  ShowTexts(monster_->Name, monster_->Name + kText);
  ShowCredit(kCvLabel, monster_->Name + kVoice);
  ShowCredit(kIllustLabel, monster_->Name + kDrawnBy);
  FLocalizeString::SetLabel(kTalkLabel, monster_->Name + kWord);
  if (kTypeSpr) kTypeSpr->setSpriteName(fillIn("TribeType_{0}", monster_->MonType));
  FLocalizeString::SetLabel(kTypeLabel, monster_->MonType + kTribe);
}
