/*
 * Pauses the "Start" director while the player looks at the heroes and picks one, then starts the
 * stage with that hero. SetState switches between the choice and the view of a single hero; Look
 * sets chartableid_, from which the texts, skills, costumes and the figure in RenderTargetChar are
 * drawn. The OK button leads through a question, the request to add the character and the request
 * to start the stage, each sent only after the step before has succeeded. The last reply resumes
 * the director and closes the popup.
 */
#include "lobby/characters/pickers/UIFirstCharSelectPopup.h"

#include "assets/audio/VoiceMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/math/random.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "requests/characters.h"
#include "requests/stages.h"
#include "screens/Director.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/analytics.h"

REGISTER_CLASS(UIFirstCharSelectPopup)
SCREEN_LAYOUT(UIFirstCharSelectPopup, {.values = {{"Type", "Popup"}}})

static constexpr int32_t kChooseSound = 68, kLookSound = 69, kChoiceMusic = 2003;

// The voice still playing is stopped first, so that quick clicks don't make two heroes talk at
// once.
static void speak(eVOICECHAR occasion, int32_t character) {
  SoundManager::Instance()->StopVoice();
  VoiceMgr::Instance()->PlayChar(occasion, character, -1);
}

// --- It opens, and the cut-scene waits

void UIFirstCharSelectPopup::onShown() {
  const World* world = World::Instance();
  // Looked up once and then kept. Without a world or such a director the popup works all the same,
  // with nothing to pause.
  if (!director_ && world) director_ = world->GetDirector("Start");
  if (director_) director_->Pause();
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Char_Selection);
  SetState(true);
  SoundManager::Instance()->PlayBgm(kChoiceMusic, 1, true);  // until the first fight has its own
  Super::onShown();
  // Comes after SetState, which starts the animation for returning to the choice, so that the
  // opening animation is the last one asked for.
  PlayAnimtion(0);
}

void UIFirstCharSelectPopup::onHidden() {
  Super::onHidden();
  auto* stage = RenderTargetChar::Instance();
  if (!stage) return;
  // RenderTargetChar is reached through a shared instance and Dress has switched it on, so it is
  // cleared and switched off again on leaving.
  stage->DestroyRenderTarget();
  stage->object()->setActive(false);
}

void UIFirstCharSelectPopup::SetState(bool isSelect) {
  constexpr int32_t kToHero = 2, kToHeroes = 3;
  isSelect_ = isSelect;
  Utility::SetActive(kSelete, isSelect);
  Utility::SetActive(kInfo, !isSelect);
  auto* stage = RenderTargetChar::Instance();
  // Only the way back to the choice hides the figure here. On the way to a hero it is Dress that
  // switches it on.
  if (stage && isSelect) stage->object()->setActive(false);
  PlayAnimtion(isSelect ? kToHeroes : kToHero);
  SoundManager::Instance()->PlayUISnd(isSelect ? kChooseSound : kLookSound);
}

// --- One of them

void UIFirstCharSelectPopup::OnClick_CharSeleteBtn(int32_t index) {
  SetState(false);
  // The button's index is used as the character's table ID and not as a position, so the buttons
  // must carry those IDs.
  Look(index);
}

void UIFirstCharSelectPopup::OnClick_CancleBtn() {
  // Ignored during the choice itself, where it would only start the animation and sound again.
  if (isSelect_) return;
  SetState(true);
  Renewal();
}

void UIFirstCharSelectPopup::Look(int32_t chartableid) {
  // Must be set first, because LoadChar and Renewal both read it.
  chartableid_ = chartableid;
  LoadChar();
  Renewal();
}

void UIFirstCharSelectPopup::Renewal(bool bChildren) {
  constexpr int32_t kAbout = 100'000, kVoice = 300'000, kArt = 400'000;  // texts behind that of the name
  Super::Renewal(bChildren);
  const auto* row = Rows().FindCharacter(chartableid_);
  if (!row) return;
  FLocalizeString::SetLabel(kNameLabel, row->Name);
  // The texts of a hero lie at fixed distances from the name: for a Name of 1001 this one is
  // 301001, the next 401001 and the description 101001.
  FLocalizeString::SetLabel(kCvLabel, row->Name + kVoice);
  FLocalizeString::SetLabel(kIllustLabel, row->Name + kArt);
  if (kTextArea) {
    kTextArea->clear();
    kTextArea->add(FLocalizeString::Instance()->GetText(row->Name + kAbout));
  }
  const auto& rates = CurrentGameConfig().CharGradeStatRate;
  // The plain values are multiplied by the rate at index 1, so 1000 HP at a rate of 1.5 shows as
  // 1500. A table with fewer than two entries leaves them as they are.
  const float rate = rates.size() > 1 ? rates[1] : 1;
  // The order has to match the texts that follow STAT_LIFE, since entry i is labelled with
  // STAT_LIFE + i. The loop ends with the shorter of the two lists.
  const int32_t stats[] = {row->HP, row->ATK, row->DEF, row->CRI};
  for (size_t i = 0; i < std::size(stats) && i < kStatusUnit.size(); ++i)
    if (kStatusUnit[i])
      kStatusUnit[i]->InitStatusUnit(toNumber(eTEXTID::STAT_LIFE) + static_cast<int32_t>(i),
                                     toInt(static_cast<float>(stats[i]) * rate));
}

void UIFirstCharSelectPopup::LoadChar() {
  speak(eVOICECHAR::PlayStageSel, chartableid_);
  const auto* row = Rows().FindCharacter(chartableid_);
  if (!row) return;
  // Takes the hero's skills of type SELECT_NORMAL that have no parent, which is marked by a
  // ParentsID of -1.
  skills_ = Rows().FindAllCharacterSkillPassive([row](const Skill& skill) {
    return skill.CharacterID == row->ID && skill.ParentsID == -1 &&
           skill.Type == toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL);
  });
  // Set before Dress and OtherCostumes, which both read it. A hero that is looked at again is back
  // in the first costume.
  costumeId_ = row->InitCostume;
  Dress();
  Utility::SetActive(kRandomCostumeBtn, !OtherCostumes().empty());
  ShowSkill(0);
}

// Builds the figure from chartableid_ and costumeId_ alone, so it serves for a new hero as well as
// for a change of costume. It ends with the pose in both cases.
void UIFirstCharSelectPopup::Dress() {
  auto* stage = RenderTargetChar::Instance();
  const auto* row = Rows().FindCharacter(chartableid_);
  if (!stage || !row) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetChar(row->ID, -1, costumeId_, false);
  stage->SetWeaponAttachTableData(row->InitWeapon, false, false);
  Pose();
  stage->ShowAttachedObject(true);
}

void UIFirstCharSelectPopup::Pose() {
  const auto* stage = RenderTargetChar::Instance();
  if (LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr)
    hero->PlayAniImmediate(eAnimation::Lobby_Selete, eFaceAnimation::Selete, 0);
}

void UIFirstCharSelectPopup::OnClick_CvPlayBtn() { speak(eVOICECHAR::FirstGreetings, chartableid_); }

void UIFirstCharSelectPopup::OnClick_CharBtn() {
  const auto* stage = RenderTargetChar::Instance();
  const LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  // While the pose is the current animation a click does nothing, so neither it nor the voice
  // starts over.
  if (!hero || !hero->aniEvent || hero->aniEvent->curAniType == eAnimation::Lobby_Selete) return;
  Pose();
  speak(eVOICECHAR::PlayStageSel, chartableid_);
}

std::vector<const GameTable::Costume::Param*> UIFirstCharSelectPopup::OtherCostumes() const {
  return Rows().FindAllCostume(
      [this](const auto& row) { return row.CharacterID == chartableid_ && row.ID != costumeId_; });
}

// The costume being worn is not among the others, so a click always brings a different one. The
// empty check keeps the draw from running on no entries.
void UIFirstCharSelectPopup::OnClick_RandomCostume() {
  const auto others = OtherCostumes();
  if (others.empty()) return;
  costumeId_ = others[static_cast<size_t>(random::below(0, static_cast<int32_t>(others.size())))]->ID;
  Dress();
}

void UIFirstCharSelectPopup::OnClick_CostumeDetailView() {
  if (kCharTex) CharViewer::ShowCharPopup(object()->name, kCharTex->object(), kCharTex->object()->parent());
}

void UIFirstCharSelectPopup::ShowSkill(int32_t index) {
  const auto count = static_cast<int32_t>(skills_.size());
  setActive(kSkillNameSpr, count > 0);
  // Adding count lets the index step below zero: with 3 skills, -1 becomes 2 and 3 becomes 0. This
  // holds down to -count. Without skills the division is skipped.
  skillIdx_ = count > 0 ? (index + count) % count : 0;
  const Skill* skill = count > 0 ? skills_[static_cast<size_t>(skillIdx_)] : nullptr;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // Without a skill the texts are emptied, so that those of the hero before don't stay.
  FLocalizeString::SetLabel(kSkillNameLabel, skill ? texts.GetText(skill->Name) : "");
  FLocalizeString::SetLabel(kSkillDescLabel, skill ? texts.GetText(skill->Desc, skill->Value1) : "");
  if (kSkillNameSpr && skill) kSkillNameSpr->setSpriteName(skill->Icon);
  if (kSkillMovie) kSkillMovie->Show(skill ? skill->SkillMovie : "");
}

// --- That one. Whoever has a hero already, because the stage wouldn't begin, needs no second one.

void UIFirstCharSelectPopup::OnClick_OKBtn() {
  constexpr int32_t kAsk = 3124;
  if (!account().CharList.empty()) return StartStage();
  const auto* row = Rows().FindCharacter(chartableid_);
  if (!row) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessagePopup::YN(eTEXTID::TITLE_NOTICE, texts.GetText(kAsk, texts.GetText(row->Name)),
                   {this, &UIFirstCharSelectPopup::OnMsg_CharSelect});
}

void UIFirstCharSelectPopup::OnMsg_CharSelect() {
  Send_ReqAddCharacter(chartableid_, {this, &UIFirstCharSelectPopup::OnSuccessCharSelect});
}

void UIFirstCharSelectPopup::OnSuccessCharSelect(int32_t result, std::shared_ptr<PktMsgType>) {
  // The list is checked as well as the result, because StartStage takes its first entry without
  // looking.
  if (result != 0 || account().CharList.empty()) return;
  using enum eAnalyticsLogType;
  // Table IDs 1 and 2 have events of their own; any other ID is logged as the third.
  GameSupport::SendAnalyticsLogEvent(chartableid_ == 1   ? Char_Selection_Velsa
                                     : chartableid_ == 2 ? Char_Selection_Mirenne
                                                         : Char_Selection_Dorvane);
  StartStage();
}

// Needs at least one character in CharList, which both callers make sure of. The first one goes
// into the stage; without a StageID, 0 is sent.
void UIFirstCharSelectPopup::StartStage() {
  Send_ReqStageStart(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(0),
                     account().CharList.front()->CUID, 0, false, false,
                     {this, &UIFirstCharSelectPopup::OnSuccessStageStart});
}

void UIFirstCharSelectPopup::OnSuccessStageStart(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open and the director paused. The hero is in CharList by then,
  // so the OK button goes straight to the stage request.
  if (result != 0) return;
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Char_Selection_Complete);
  const auto* stage = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(0));
  // Without netFlag the number of boxes is drawn here with both ends included: limits of 2 and 4
  // give 2, 3 or 4.
  if (stage && !account().netFlag)  // else the server has drawn them
    account().MaxNormalBoxCount = random::inclusive(stage->N_DropMinCnt, stage->N_DropMaxCnt);
  // Ends the pause set in onShown, now that the stage has been granted.
  if (director_) director_->Resume();
  SetUIActive(false, false);
}
