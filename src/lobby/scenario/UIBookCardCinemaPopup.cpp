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
  if (group == 0) {
    MessageToastPopup::Show(kAnotherTime);
    return false;
  }
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::ScenarioGroupID>(group);
  board.SetValue<EParamType::ScenarioFavorBGSprite>(atlas);
  board.SetValue<EParamType::ScenarioFavorBGStr>(picture);
  board.RemoveValue(EParamType::SkipCinemaPictureMode);
  return FManager::Current()->ShowUI("BookCardCinemaPopup", true) != nullptr;
}

bool UIBookCardCinemaPopup::ShowFriend(const GameTable::Card::Param& card) {
  return showFriend(card.ScenarioGroupID, card.SpriteIcon, card.Icon + "_0");
}

bool UIBookCardCinemaPopup::ShowFriend(const GameTable::Character::Param& hero) {
  return showFriend(hero.ScenarioGroupID, hero.SpriteIcon, format("char_{0}_0", hero.ID));
}

// --- Its life

void UIBookCardCinemaPopup::InitComponent() {
  UIValue& board = *UIValue::Instance();
  group_ = board.GetValue<EParamType::ScenarioGroupID>(true).value_or(0);
  friend_ = board.GetValue<EParamType::ScenarioFavorBGSprite>(true).value_or("");
  const std::string picture = board.GetValue<EParamType::ScenarioFavorBGStr>(true).value_or("");
  const bool isAskedFor = board.GetValue<EParamType::SkipCinemaPictureMode>(true).value_or(false);
  kCharBG->Init();
  if (!friend_.empty()) kCharBG->SetTexture({"Favor/" + friend_, picture});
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
  setActive(kViewCinemaBtn, shown && hasStory);
  setActive(kBackBtn, shown);
}

void UIBookCardCinemaPopup::OnClick_NextBtn() {
  if (IsTelling()) return Super::OnClick_NextBtn();
  ShowPictureButtons(!kBackBtn->object()->activeSelf());
}

bool UIBookCardCinemaPopup::IsBackButton() {
  if (!kLogCloseBtn || !kLogCloseBtn->object()->activeSelf()) return true;
  OnClick_HideLog();
  return false;
}

void UIBookCardCinemaPopup::Clear() {
  Super::Clear();
  cancelLater(&UIBookCardCinemaPopup::OnClickClose);
  if (kCenterTextLabel) kCenterTextLabel->ResetText();
}

void UIBookCardCinemaPopup::onHidden() {
  Super::onHidden();
  for (const auto& [key, actor] : m_dicBookCardUnits)
    if (actor) destroy(actor->object());
  m_dicBookCardUnits.clear();
  if (kCharBG) kCharBG->Init();
  if (UIValue* board = UIValue::Instance()) board->SetValue<EParamType::CardTableID>(0);
}

// --- People

UIBookCardCinemaUnit* UIBookCardCinemaPopup::Find(const std::string& key) const {
  const auto found = m_dicBookCardUnits.find(key);
  return found == m_dicBookCardUnits.end() ? nullptr : found->second.get();
}

SceneObject* UIBookCardCinemaPopup::Actor(const std::string& key) {
  const UIBookCardCinemaUnit* actor = Find(key);
  return actor ? actor->object() : nullptr;
}

std::vector<UIBookCardCinemaUnit*> UIBookCardCinemaPopup::Named(const std::string& keys,
                                                                const std::string& others) const {
  const bool isAll = keys == "ALL";
  const std::vector<std::string> listed = story::KeysIn(isAll ? others : keys);
  std::vector<UIBookCardCinemaUnit*> actors;
  for (const auto& [key, actor] : m_dicBookCardUnits) {
    const bool isListed = std::find(listed.begin(), listed.end(), key) != listed.end();
    if (actor && isListed != isAll) actors.push_back(actor);
  }
  return actors;
}

// --- Commands. Rows that name nobody who is there do nothing.

void UIBookCardCinemaPopup::Run(const ScenarioParam& row, StoryStep& step) {
  using enum eScenarioType;
  static const StoryCommands<UIBookCardCinemaPopup> kCommands = {
      {CHAR_LOAD, &UIBookCardCinemaPopup::LoadActor},
      {CHAR_FACE_LOAD, &UIBookCardCinemaPopup::LoadActor},
      {CHAR_SET, &UIBookCardCinemaPopup::PlaceActor},
      {CHAR_FADE, &UIBookCardCinemaPopup::FadeActor},
      {CHAR_STATE, &UIBookCardCinemaPopup::LightActors},
      {CHAR_SCALE, &UIBookCardCinemaPopup::ScaleActor},
      {MOVE_TO, &UIBookCardCinemaPopup::MoveActor},
      {CHAR_SHAKE_ON, &UIBookCardCinemaPopup::KeepShaking},
      {CHAR_SHAKE_OFF, &UIBookCardCinemaPopup::KeepShaking},
      {TALK_IN, &UIBookCardCinemaPopup::BringTalk},
      {TALK_OUT, &UIBookCardCinemaPopup::EndTalk},
  };
  if (!StoryPlayer::Run(kCommands, row, step)) Super::Run(row, step);
}

void UIBookCardCinemaPopup::LoadActor(const ScenarioParam& row, StoryStep&) {
  using enum UIBookCardCinemaUnit::eBookUnitTex;
  constexpr float kCrossFade = 1;
  const StoryPicture picture{row.Value2, row.Voice};
  const auto part = row.Command == eScenarioType::CHAR_FACE_LOAD ? FACE : BODY;
  Ref<UIBookCardCinemaUnit>& actor = m_dicBookCardUnits[row.Value1];
  if (!actor) actor = BookCardUnit::CreateBookCardUnit(row.Value1, picture, kCharRoot);
  actor->SetUnitPos(row.Pos);
  if (const std::vector<float> at = story::NumbersIn(row.Value3); at.size() == 3)
    actor->SetPosistion({at[0], at[1]}, part);

  const std::string how = lowerCase(row.Value4);
  if (how == "cross" && !bSkip()) return actor->CrossFadeUnitTexture(picture, kCrossFade, part);
  actor->ChangeUnitTexture(picture, part);
  if (how == "in") actor->FadeIn(TimeOf(row.Time));
  if (how == "out") actor->FadeOut(TimeOf(row.Time));
}

void UIBookCardCinemaPopup::PlaceActor(const ScenarioParam& row, StoryStep& step) {
  using enum UIBookCardCinemaUnit::eBookUnitPos;
  step.buttonDelay = row.Time;
  UIBookCardCinemaUnit* actor = Find(row.Value1);
  if (!actor) return;
  if (row.Value5 == "BLANK") return actor->SetUnitPos(row.Pos);
  if (row.Value5 != "LEFT" && row.Value5 != "RIGHT") return;
  actor->SetUnitPos(static_cast<float>(toNumber(row.Value5 == "LEFT" ? LeftOut : RightOut)));
  actor->MoveTo(row.Pos, TimeOf(row.Time));
}

void UIBookCardCinemaPopup::FadeActor(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  step.next = StoryStep::AfterTime;
  UIBookCardCinemaUnit* actor = Find(row.Value1);
  if (!actor) return;
  if (row.Value4 == "FADE_OUT") return actor->FadeOut(TimeOf(row.Time));
  if (row.Value4 != "FADE_IN") return;
  actor->SetUnitPos(row.Pos);
  actor->FadeIn(TimeOf(row.Time));
}

void UIBookCardCinemaPopup::LightActors(const ScenarioParam& row, StoryStep&) {
  const float time = TimeOf(row.Time);
  for (UIBookCardCinemaUnit* actor : Named(row.Value1, "")) actor->Talk(time);
  for (UIBookCardCinemaUnit* actor : Named(row.Value2, row.Value1)) actor->Listen(time);
  for (UIBookCardCinemaUnit* actor : Named(row.Value3, row.Value1 + "," + row.Value2)) actor->Stand(time);
}

void UIBookCardCinemaPopup::ScaleActor(const ScenarioParam& row, StoryStep&) {
  if (UIBookCardCinemaUnit* actor = Find(row.Value1)) actor->SetCharLocalScale(row.Pos);
}

void UIBookCardCinemaPopup::MoveActor(const ScenarioParam& row, StoryStep&) {
  if (UIBookCardCinemaUnit* actor = Find(row.Value1)) actor->MoveTo(row.Pos, TimeOf(row.Time));
}

void UIBookCardCinemaPopup::KeepShaking(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  if (UIBookCardCinemaUnit* actor = Find(row.Value1))
    row.Command == eScenarioType::CHAR_SHAKE_ON ? actor->PlayShakeCard(row.Pos) : actor->StopShakeCard();
}

void UIBookCardCinemaPopup::BringTalk(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(true);
}

void UIBookCardCinemaPopup::EndTalk(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  ShowTalk(false);
  if (!World::Instance()) callLater(&UIBookCardCinemaPopup::OnClickClose, EndCloseTime);
}
