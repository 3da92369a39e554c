/*
 * Takes a character one grade up: shows the cost, sends the request and presents the result.
 * UICharGradeUpPopup finds the character when it is shown, Renewal draws the step and its cost,
 * and OnClick_UpgradeBtn tests the conditions before it sends. The answer leads either to the
 * presentation of DirectorUIManager or straight to UIResultCharGradeUpPopup, which reads the
 * character again and expects its grade to be raised already. Both popups find the character
 * through CharSelUID in UIValue and place the shining star with GradeStar.
 */
#include "lobby/characters/info/UICharGradeUpPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/icons.h"
#include "lobby/inventory/materials.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/characters.h"
#include "rules/character_growth.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharGradeUpPopup)
REGISTER_CLASS(UIResultCharGradeUpPopup)
SCREEN_LAYOUT(UICharGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIResultCharGradeUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static void showGrade(Sprite* sprite, int32_t grade) {
  if (!sprite) return;
  sprite->setSpriteName(fillIn("grade_{0:D2}", grade));
  // GradeStar::Show measures from the sprite's rect, so the sprite has to take its new picture's
  // size before the glow is placed.
  sprite->makeNaturalSize();
}

static Shared<CharData> chosenCharacter() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  return uid ? account().GetCharData(*uid) : nullptr;
}

// --- The star

GradeStar GradeStar::After(int32_t grade) {
  // Places count from 0, and awakenings start a new row. If CharStartAwakenGrade is 5, the step
  // from 4 to 5 lights place 4, the fifth star; the step from 5 to 6 lights place 0 in the
  // awakening colour.
  const int32_t first = CurrentGameConfig().CharStartAwakenGrade;
  return grade >= first ? GradeStar{grade - first, true} : GradeStar{grade, false};
}

void GradeStar::Show(Sprite* glow, const Sprite* row) const {
  constexpr float kWidth = 52;  // of each star in the pictures of rows
  if (!glow || !row) return;
  const SceneObject& rowObject = *row->object();
  // The half leads to the middle of the star: place 2 lies 52 * 2.5 = 130 from the left edge. In a
  // row of five, 260 wide with its edge at -130, that gives 0, the centre.
  const float middle = row->rect().x + kWidth * (static_cast<float>(place) + 0.5f);
  glow->object()->setPosition(rowObject.position() + Vec3{middle * rowObject.scale().x, 0, 0});
  glow->setColor(isAwakening ? Color{1, 0, 0.66f, 1} : Color{0.68f, 0.51f, 0, 1});
}

// --- The cost

void UICharGradeUpPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UICharGradeUpPopup::InitComponent() { chardata_ = chosenCharacter(); }

// The row is found by the grade the character has now, not by the one it will reach. chardata_ and
// its TableData are used unchecked, so callers test both first.
const GameTable::ItemReqList::Param* UICharGradeUpPopup::Cost() const {
  return GameSupport::rowAt(Rows().ItemReqLists, &GameTable::ItemReqList::Param::Group,
                            chardata_->TableData->WakeReqGroup, chardata_->Grade);
}

void UICharGradeUpPopup::Renewal(bool bChildren) {
  constexpr int32_t kGrow = 1064, kAwaken = 1627, kPoints = 1628;
  Super::Renewal(bChildren);
  if (!chardata_ || !chardata_->TableData) return;
  const int32_t grade = chardata_->Grade;
  showGrade(kGradeNowSpr, grade);
  showGrade(kGradeNextSpr, grade + 1);
  const GradeStar star = GradeStar::After(grade);
  star.Show(kGradeEffSpr, kGradeNextSpr);
  if (kCharTexture)
    kCharTexture->setTexture(
        GameSupport::LoadIcon(fillIn("Icon/Char/Full/Full_{0}.png", chardata_->TableData->Icon)));
  FLocalizeString::SetLabel(kNameLabel, chardata_->TableData->Name);
  // Without a cost hasMaterials_ keeps its old value; that does no harm, as OnClick_UpgradeBtn
  // stops at the missing cost before reading it.
  if (const auto* cost = Cost())
    ShowMaterials(*cost);
  else
    for (UIItemListSlot* cell : kMatItemList) setActive(cell, false);

  const ::GameConfig& config = CurrentGameConfig();
  // An awakening needn't bring points. With awakenings from grade 5 and CharWPStartGrade at 7, the
  // step from 5 to 6 gives none and the step from 6 to 7 does.
  const bool givesPoints = star.isAwakening && grade + 1 >= config.CharWPStartGrade;
  FLocalizeString::SetLabel(LbGradeUp, star.isAwakening ? kAwaken : kGrow);
  setActive(LbAwakenPoint, givesPoints);
  FLocalizeString::SetLabel(LbAwakenPoint, fillIn("{0} +{1}", FLocalizeString::Instance()->GetText(kPoints),
                                                  config.CharAwakeGetWP));
}

void UICharGradeUpPopup::ShowMaterials(const GameTable::ItemReqList::Param& cost) {
  // The leading :: is needed, as this method hides the free function of the same name. The result
  // is kept for OnClick_UpgradeBtn, which doesn't count again, so Renewal must run after the
  // materials change.
  hasMaterials_ = ::ShowMaterials(kMatItemList, cost);
  if (kGoodsUnit) kGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, cost.Gold, true, false);
}

void UICharGradeUpPopup::OnClick_UpgradeBtn() {
  constexpr int32_t kNeedsLevel = 3146;
  if (!chardata_ || !chardata_->TableData) return;
  const int32_t grade = chardata_->Grade;
  // The first test that fails ends the click, so their order decides what the player is told:
  // level, highest grade, cost, gold, materials. Whoever lacks both gold and materials doesn't get
  // the popup for materials.
  if (!GameSupport::IsMaxCharLevel(chardata_->Level, grade))
    return MessageToastPopup::Show(
        FLocalizeString::Instance()->GetText(kNeedsLevel, GameSupport::GetCharMaxLevel(grade)));
  if (GameSupport::IsMaxGrade(grade)) return MessageToastPopup::Show(eTEXTID::IS_HIGHEST_GRADE);
  const auto* cost = Cost();
  if (!cost) return MessageToastPopup::Show(eTEXTID::NO_FURTHER_GROWTH);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost->Gold)) return;
  if (!hasMaterials_) return GameSupport::ShowBuyMatItemPopup(*cost);
  Send_ReqGradeUpChar(chardata_->CUID, {this, &UICharGradeUpPopup::OnNetCharGardeUpRequest});
}

// Without a presentation the result stands over the character's page.
void UICharGradeUpPopup::OnNetCharGardeUpRequest(int32_t error, std::shared_ptr<PktMsgType>) {
  // After an error this popup simply stays open. The presentation is asked for only if there was
  // none, and when it returns true nothing more is done here.
  if (error != 0 || DirectorUIManager::Instance()->PlayCharGradeUp(chardata_->TableID)) return;
  OnClickClose();
  LobbyUIManager::Instance()->Renewal("CharInfoPanel");
  constexpr const char* kResult = "ResultCharGradeUpPopup";
  LobbyUIManager::Instance()->ShowUI(kResult);
  // The result takes over the depth of this popup, so it stands where the cost stood.
  if (auto* result = LobbyUIManager::Instance()->GetUI(kResult)) result->SetPanelDepth(GetPanelDepth());
}

// --- What came of it

void UIResultCharGradeUpPopup::onCreated() {
  Super::onCreated();
  // Read once at creation, before SetPanelDepth or the presentation changes it; OnClick_ConfirmBtn
  // puts it back, so the next showing starts from the panel's own depth.
  if (const auto* panel = get<engine::Panel>()) depth_ = panel->depth();
}

void UIResultCharGradeUpPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIResultCharGradeUpPopup::InitComponent() {
  if (const auto character = chosenCharacter()) SetCharacter(*character);
  Utility::SetActive(kCharView, true);
  Utility::SetActive(kCharInfo, true);
}

void UIResultCharGradeUpPopup::SetCharacter(const CharData& character) {
  // The grade is already the new one, so the step just made began one below: at grade 6, with
  // awakenings from 5, After(5) gives place 0 of the awakening row.
  const GradeStar star = GradeStar::After(character.Grade - 1);
  FLocalizeString::SetLabel(kCharNameLabel, character.TableData ? character.TableData->Name : 0);
  showGrade(kCharGradeSpr, character.Grade);
  star.Show(kCharGradeEff, kCharGradeSpr);
  for (Sprite* caption : {SprComplete.get(), SprComplete2.get()}) {
    if (!caption) continue;
    caption->setSpriteName(star.isAwakening ? "Txt_CharaAscended" : "Txt_CharaGrageup");
    caption->makeNaturalSize();
  }
  // Equal, not at least: the message belongs to the one step that reaches CharWPStartGrade, and
  // later awakenings pass without it.
  isFirstAwakening_ = star.isAwakening && character.Grade == CurrentGameConfig().CharWPStartGrade;
}

void UIResultCharGradeUpPopup::OnClick_ConfirmBtn() {
  constexpr int32_t kSkillsOpen = 1630;
  DirectorUIManager::Instance()->OnClick_Next();  // ends the scene
  if (isFirstAwakening_ && LobbyUIManager::Instance()->IsActiveUI("CharInfoPanel"))
    MessageToastPopup::Show(kSkillsOpen);
  if (auto* panel = get<engine::Panel>()) panel->setDepth(depth_);
  OnClickClose();
}
