/*
 * Fills the book's page for one hero and answers its buttons. InitComponent turns the ItemID of
 * the page into row_ and puts the hero on the RenderTargetChar stage; Renewal then writes texts,
 * sprites and locks from row_ and from what the account holds. So InitComponent has to come first:
 * without a row Renewal stops after the base class, and the story and training buttons do nothing.
 * What the player has yet to see is kept as marks in the settings, which are erased here.
 */
#include "lobby/book/UIBookCharInfoPopup.h"

#include "assets/audio/VoiceMgr.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/math/random.h"
#include "engine/store/settings.h"
#include "lobby/book/UIBookCharListPopup.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/list/character_order.h"
#include "lobby/characters/training_yard.h"
#include "lobby/scenario/UIBookCardCinemaPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "rules/character_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookCharInfoPopup)
SCREEN_LAYOUT(UIBookCharInfoPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static std::string storyMark(int32_t id) { return fillIn("NCharBook_Favor_{0}", id); }

// A hero that the player doesn't own comes as null and has no story, so a lookup in the account
// can be passed on unchecked.
static bool hasStory(const Shared<CharData>& owned) {
  return owned && GameSupport::IsCharOpenTerms_Favor(*owned);
}

// Uses the rows of the list popup, so pages turn in the order and under the filter of that list.
// If the popup doesn't exist or has no rows, all heroes are taken instead.
std::vector<int32_t> UIBookCharInfoPopup::PagesInOrder() const {
  const auto* list = LobbyUIManager::Instance()->GetUI<UIBookCharListPopup>("BookCharListPopup");
  auto rows = list ? list->CharList() : std::vector<const CharacterRow*>();
  if (rows.empty()) rows = OwnedCharactersFirst([](const auto&) { return true; });
  std::vector<int32_t> pages;
  for (const CharacterRow* row : rows) pages.push_back(row->ID);
  return pages;
}

void UIBookCharInfoPopup::InitComponent() {
  row_ = Rows().FindCharacter(ItemID());
  Utility::SetActive(LobbyUIManager::Instance()->kBlackScene, false);
  // Renewal writes this label for owned heroes only; for the others this zero stays.
  FLocalizeString::SetLabel(kFavorLabel, "0");
  restart("locks", StirLocks());
  auto* stage = RenderTargetChar::Instance();
  if (!stage) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetChar(ItemID(), -1);
  if (LobbyPlayer* hero = stage->RenderPlayer())
    hero->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

Routine UIBookCharInfoPopup::StirLocks() {
  // One picture shows at a time and the index wraps: three pictures go 0, 1, 2, 0. An empty list
  // ends the routine before the modulo could divide by zero.
  for (size_t shown = 0; !kLockSprList.empty(); shown = (shown + 1) % kLockSprList.size()) {
    for (size_t i = 0; i < kLockSprList.size(); ++i) setActive(kLockSprList[i], i == shown);
    co_await seconds(static_cast<float>(random::inclusive(2, 3)));
  }
}

void UIBookCharInfoPopup::Renewal(bool bChildren) {
  // Added to the id of the name, these give the ids of the other texts: name 12 has its voice
  // credit at 300012 and its talk line at 500012.
  constexpr int32_t kVoice = 300000, kDrawnBy = 400000, kWord = 500000, kText = 600000;  // behind the name
  constexpr int32_t kType = 450, kTribe = 10000;
  Super::Renewal(bChildren);
  if (!row_) return;
  ShowTexts(row_->Name, row_->Name + kText);
  ShowCredit(kCvLabel, row_->Name + kVoice);
  ShowCredit(kIllustLabel, row_->Name + kDrawnBy);
  FLocalizeString::SetLabel(kTalkLabel, row_->Name + kWord);
  if (kTypeSpr) kTypeSpr->setSpriteName(fillIn("SupporterType_{0}", row_->Type));
  FLocalizeString::SetLabel(kTypeLabel, row_->Type + kType);
  if (kMonTypeSpr) kMonTypeSpr->setSpriteName(fillIn("TribeType_{0}", row_->MonType));
  FLocalizeString::SetLabel(kMonTypeLabel, row_->MonType + kTribe);
  // Showing the page uses up the hero's own mark. The mark of the story has another key and stays
  // until the story is opened.
  settings::erase(fillIn("NCharBook_{0}", row_->ID));

  const auto owned = account().GetCharDataByTableID(row_->ID);
  Utility::SetActive(LockFavorObj, !hasStory(owned));
  Utility::SetActive(LockReplayObj, !owned);
  setActive(kFavorNoticeSpr, hasStory(owned) && settings::has(storyMark(row_->ID)));
  if (owned) FLocalizeString::SetLabel(kFavorLabel, fillIn("{0}", owned->FavorLevel));
  // A hero with TrainingRoom 1 can be tried without being owned.
  setActive(kTraingBtn, owned || row_->TrainingRoom == 1);
}

// --- More about the hero

void UIBookCharInfoPopup::OnClick_FavorBtn() {
  constexpr int32_t kNotYet = 3153;
  if (!row_) return;
  const auto& config = CurrentGameConfig();
  if (!hasStory(account().GetCharDataByTableID(row_->ID)) && !IsBookOpenToAll())
    return MessageToastPopup::Show(FLocalizeString::Instance()->GetText(kNotYet, config.CharOpenTermsLevel,
                                                                        config.CharOpenTermsPreference));
  // Mark and notice go only after the story was really shown; if ShowFriend returns false, both
  // remain for the next try.
  if (!UIBookCardCinemaPopup::ShowFriend(*row_)) return;
  settings::erase(storyMark(row_->ID));
  setActive(kFavorNoticeSpr, false);
}

void UIBookCharInfoPopup::OnClick_ReplayBtn() {
  DirectorUIManager::Instance()->PlayCharBuy(ItemID(),
                                             {this, [] {
                                                if (BaseCustomInput* input = AppMgr::Instance()->CustomInput)
                                                  input->ShowCursor(true);
                                              }});
}

void UIBookCharInfoPopup::OnClick_CvPlayBtn() {
  SaySomething(toNumber(eVOICECHAR::Count) - 1, [](int32_t occasion) {
    return VoiceMgr::Instance()->PlayChar(static_cast<eVOICECHAR>(occasion), ItemID(), -1).has_value();
  });
}

void UIBookCharInfoPopup::OnBtnTraining() {
  if (row_) EnterTrainingYard(row_->ID, object()->name);
}
