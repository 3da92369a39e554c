/*
 * Opens the cinema on a friend's picture with two buttons, or straight in a story. Callers leave
 * group, atlas and picture on the UIValue board, and InitComponent reads them there and picks the
 * mode. From picture mode the view button leads into the story. Its rows come through Run, which
 * handles pictures and the begin and end of talk here and passes the rest to the base class.
 */
#include "lobby/scenario/UIBookCardCinemaPopup.h"

#include "battle/world/World.h"
#include "core/FManager.h"
#include "core/platform/Analytics.h"
#include "core/util/scene_objects.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"

REGISTER_CLASS(UIBookCardCinemaPopup)
SCREEN_LAYOUT(UIBookCardCinemaPopup, {.depth = 500,
                                      .scenes = {"Lobby", "Stage"},
                                      .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                                      .rows = {{"_logListInstance", "UIStoryTalkLogSlot"},
                                               {"_selListInstance", "UIStorySelectListSlot"}}})

const StoryStyle& UIBookCardCinemaPopup::Style() const {
  static const StoryStyle kStyle = {.shake = 2,
                                    .keepsMenu = true,
                                    .skipsEffectEnds = true,
                                    .fadesGoOn = true,
                                    .sounds = {.music = SoundManager::eSoundType::Ambience,
                                               .musicFade = 0.1f,
                                               .effectFade = 0.1f,
                                               .playRestarts = true,
                                               .forgetsEffects = true}};
  return kStyle;
}

// --- Friends

static bool showFriend(int32_t group, const std::string& atlas, const std::string& picture) {
  constexpr int32_t kAnotherTime = 1066002;
  // Group 0 means that there is no story: the player gets a message, and the board stays
  // untouched.
  if (group == 0) {
    MessageToastPopup::Show(kAnotherTime);
    return false;
  }
  // The board has to be filled before ShowUI, as InitComponent takes everything from it.
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::ScenarioGroupID>(group);
  board.SetValue<EParamType::ScenarioFavorBGSprite>(atlas);
  board.SetValue<EParamType::ScenarioFavorBGStr>(picture);
  // Left over from another opening, this flag would make InitComponent start the story at once
  // instead of showing the picture.
  board.RemoveValue(EParamType::SkipCinemaPictureMode);
  return FManager::Current()->ShowUI("BookCardCinemaPopup", true) != nullptr;
}

bool UIBookCardCinemaPopup::ShowFriend(const GameTable::Card::Param& card) {
  return showFriend(card.ScenarioGroupID, card.SpriteIcon, card.Icon + "_0");
}

bool UIBookCardCinemaPopup::ShowFriend(const GameTable::Character::Param& hero) {
  // A hero with ID 7 gives the picture "char_7_0".
  return showFriend(hero.ScenarioGroupID, hero.SpriteIcon, fillIn("char_{0}_0", hero.ID));
}

// --- Its life

void UIBookCardCinemaPopup::InitComponent() {
  UIValue& board = *UIValue::Instance();
  group_ = board.GetValue<EParamType::ScenarioGroupID>(true).value_or(0);
  friend_ = board.GetValue<EParamType::ScenarioFavorBGSprite>(true).value_or("");
  const std::string picture = board.GetValue<EParamType::ScenarioFavorBGStr>(true).value_or("");
  const bool isAskedFor = board.GetValue<EParamType::SkipCinemaPictureMode>(true).value_or(false);
  kCharBG->Init();
  // Without a friend the place stays empty after Init, until the story sets one.
  if (!friend_.empty()) kCharBG->SetTexture({"Favor/" + friend_, picture});
  // In a battle, where there is a World, the story begins at once. In the lobby it does so only
  // with the flag; otherwise the picture waits for the player.
  World::Instance() || isAskedFor ? SetStoryTalkMode() : SetPictureMode();
}

void UIBookCardCinemaPopup::SetPictureMode() {
  ScenarioMgr::Instance()->InitOnEndAction();  // nobody waits for the end of what the player looks up
  ScenarioMgr::Instance()->InitScenarioScene(group_);
  Clear();
  Utility::SetActive(kBtnMenu, false);
  Utility::SetActive(kPictureObj, true);
  ShowPictureButtons(true);
  Analytics::Instance().LogEvent("Favor_Img", {{"Favor_ID", friend_}});
}

void UIBookCardCinemaPopup::SetStoryTalkMode() {
  Utility::SetActive(kPictureObj, false);
  Tell(group_);
  Cover();
  Analytics::Instance().LogEvent("Favor_Story", {{"Favor_ID", friend_}});
}

void UIBookCardCinemaPopup::ShowPictureButtons(bool shown) {
  const bool hasStory = !ScenarioMgr::Instance()->Scenarios.empty();
  // Needs a story as well: without scenarios only the back button comes up.
  setActive(kViewCinemaBtn, shown && hasStory);
  setActive(kBackBtn, shown);
}

void UIBookCardCinemaPopup::OnClick_NextBtn() {
  if (IsTelling()) return Super::OnClick_NextBtn();
  // The back button tells whether the buttons are out, since it follows the last call exactly; the
  // view button may be hidden for want of a story.
  ShowPictureButtons(!kBackBtn->object()->activeSelf());
}

bool UIBookCardCinemaPopup::IsBackButton() {
  // False means that the press was used up by closing the log. Without an open log the answer is
  // true.
  if (!kLogCloseBtn || !kLogCloseBtn->object()->activeSelf()) return true;
  OnClick_HideLog();
  return false;
}

void UIBookCardCinemaPopup::Clear() {
  Super::Clear();
  // EndTalk may have left a close waiting, which would otherwise shut what begins after this.
  cancelLater(&UIBookCardCinemaPopup::OnClickClose);
  if (kCenterTextLabel) kCenterTextLabel->ResetText();
}

void UIBookCardCinemaPopup::onHidden() {
  Super::onHidden();
  if (kCharBG) kCharBG->Init();
  if (UIValue* board = UIValue::Instance()) board->SetValue<EParamType::CardTableID>(0);
}

// --- Commands

void UIBookCardCinemaPopup::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  static const StoryCommands<UIBookCardCinemaPopup> kCommands = {
      {CHAR_FACE_LOAD, &UIBookCardCinemaPopup::LoadPicture},
      {TALK_IN, &UIBookCardCinemaPopup::BringTalk},
      {TALK_OUT, &UIBookCardCinemaPopup::EndTalk},
  };
  // CHAR_LOAD isn't in the table because its meaning hangs on the row: "Icon/Full_1" has a slash
  // and is a picture, while a value without one goes on to the base class.
  if (row.Command == CHAR_LOAD && IsPicture(row)) return LoadPicture(row, step);
  if (!StoryPlayer::Run(kCommands, row, step)) Super::Run(row, step);
}

bool UIBookCardCinemaPopup::IsPicture(const ScenarioParam& row) const {
  return row.Value2.find('/') != std::string::npos;
}

void UIBookCardCinemaPopup::LoadPicture(const ScenarioParam& row, StoryStep&) {
  using enum UIBookCardCinemaUnit::eBookUnitTex;
  constexpr float kCrossFade = 1;
  const StoryPicture picture{row.Value2, row.Voice};
  const auto part = row.Command == eScenarioType::CHAR_FACE_LOAD ? FACE : BODY;
  // Somebody new is made with this picture as the body, so for a body row the change further down
  // finds it in place and does nothing.
  if (!Find(row.Value1)) Add(row.Value1, BookCardUnit::CreateBookCardUnit(row.Value1, picture, kCharRoot));
  auto* actor = dynamic_cast<UIBookCardCinemaUnit*>(Find(row.Value1));
  // The name may belong to an actor of another kind; then the row has no effect.
  if (!actor) return;
  actor->SetPos(row.Pos);
  // Three numbers are asked for, though only two are used: "10,20,0" puts the part at (10, 20),
  // and "10,20" leaves it where it is.
  if (const std::vector<float> at = story::NumbersIn(row.Value3); at.size() == 3)
    actor->SetPosistion({at[0], at[1]}, part);

  const std::string how = lowerCase(row.Value4);
  // A cross-fade does all the work itself. While skipping, the row falls through to the plain
  // change, and as "cross" is neither "in" nor "out", nothing fades.
  if (how == "cross" && !bSkip()) return actor->CrossFadeUnitTexture(picture, kCrossFade, part);
  actor->ChangeUnitTexture(picture, part);
  // "out" fades away from the present colour, "in" comes up from clear; with any other word the
  // opacity stays.
  if (how == "in" || how == "out") actor->SetCharAlpha(how == "out", TimeOf(row.Time));
}

void UIBookCardCinemaPopup::BringTalk(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(true);
}

void UIBookCardCinemaPopup::EndTalk(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(false);
  // In a battle nothing is closed from here. In the lobby the close waits EndCloseTime seconds,
  // and Clear calls it off.
  if (!World::Instance()) callLater(&UIBookCardCinemaPopup::OnClickClose, EndCloseTime);
}
