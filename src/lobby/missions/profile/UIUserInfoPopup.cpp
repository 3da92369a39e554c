/*
 * Shows the player's profile and runs the edits that start from it, while the main hero stands on
 * a stage shared with other screens. InitComponent notes who stands there and picks the page,
 * Renewal repaints everything from the account, and OnClickClose brings the earlier guest back.
 * Changes of name, word and main hero share one path: a request goes out, and a successful answer
 * calls Renewal. before_ and isHeroThere_ link these steps, so both must be set before the first
 * repaint of an opening.
 */
#include "lobby/missions/profile/UIUserInfoPopup.h"

#include "assets/audio/VoiceMgr.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/input/clipboard.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/info/dressed_for_home.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/account.h"
#include "requests/characters.h"
#include "rules/account_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIInputFieldPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserInfoPopup)
SCREEN_LAYOUT(UIUserInfoPopup, {.depth = 360,
                                .scenes = {"Lobby"},
                                .values = {{"Type", "Popup"}},
                                .rows = {{"_AchievementListInstance", "UIAchievementListSlot"}},
                                .counts = {{"AchievementTabNoticeList", 4}}})

// --- Opening and closing

void UIUserInfoPopup::onCreated() {
  Super::onCreated();
  if (kAchievementToggle)
    kAchievementToggle->EventCallBack = {this, &UIUserInfoPopup::OnAchievementToggleSelect};
  if (kAchievementTab) kAchievementTab->EventCallBack = {this, &UIUserInfoPopup::OnAchievementTabSelect};
  if (!AchievementListInstance) return;
  AchievementListInstance->EventUpdate = {this, &UIUserInfoPopup::UpdateAchievementListSlot};
  AchievementListInstance->EventGetItemCount = {this, &UIUserInfoPopup::GetAchievementElementCount};
  AchievementListInstance->InitBottomFixing();
}

void UIUserInfoPopup::onShown() {
  // Has to come before the base class: if that repaints the popup, ShowMainChar puts the main hero
  // on the stage, and before_ would then remember the wrong guest.
  InitComponent();
  Super::onShown();
}

// The stage is looked at first: choosing the page may already renew the popup.
void UIUserInfoPopup::InitComponent() {
  const auto* stage = RenderTargetChar::Instance();
  // Emptied first, or a guest from an earlier opening could come back at the end. A stage that is
  // switched off or has nobody on it leaves this empty, and closing then switches the stage off.
  before_.reset();
  if (stage && stage->object()->activeSelf() && stage->RenderPlayer())
    before_ = Hero{stage->RenderPlayerTableID(), stage->RenderPlayerUID()};
  isHeroThere_ = false;
  const auto page = UIValue::Instance()->GetValue<EParamType::UserInfoPopup>();
  // With no page on the board it opens on 0, the profile.
  if (kAchievementToggle) kAchievementToggle->SetToggle(page.value_or(0), SelectEvent::Code);
}

void UIUserInfoPopup::OnClickClose() {
  if (auto* stage = RenderTargetChar::Instance()) {
    stage->object()->setActive(before_.has_value());
    if (before_) Stand(*stage, *before_);
  }
  LobbyUIManager::Instance()->Renewal("MenuPopup");
  Super::OnClickClose();
}

bool UIUserInfoPopup::OnAchievementToggleSelect(int32_t nSelect, SelectEvent) {
  // Page 0 is the profile; any other number shows the parts of the achievements.
  const bool isProfile = nSelect == 0;
  for (const auto& part : kUserInfoList) Utility::SetActive(part, isProfile);
  Utility::SetActive(kCardTeamObj, isProfile);
  for (const auto& part : kAchievementList) Utility::SetActive(part, !isProfile);
  return true;
}

// --- What it shows

// An answer that comes while it closes changes nothing: the stage has its old guest again.
void UIUserInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (bClose()) return;
  ShowMainChar();
  ShowUser();
  ShowNumbers();
  ShowAchievements();
  ShowCardTeam();
  ShowBuild();
}

void UIUserInfoPopup::ShowMainChar() {
  const auto hero = account().GetMainChar();
  auto* stage = RenderTargetChar::Instance();
  // Without a main hero the stage stays as it is, and the rest of the popup is still painted.
  if (!stage || !hero) return;
  stage->object()->setActive(true);
  // The exchange raises the flag and tells whether it was up before; it stands first so that it
  // runs whatever is on the stage. The first repaint of an opening therefore sets the hero up
  // anew, even if the same one is there already. Later repaints leave the hero alone unless the
  // CUID differs, as it does after another main hero was chosen.
  if (std::exchange(isHeroThere_, true) && stage->RenderPlayer() && stage->RenderPlayerUID() == hero->CUID)
    return;
  Stand(*stage, {hero->TableID, hero->CUID});
}

// Both the main hero and the returning guest come through here, so both are dressed by
// DressForHome after they are set up.
void UIUserInfoPopup::Stand(RenderTargetChar& stage, const Hero& hero) {
  stage.InitRenderTargetChar(hero.tableId, hero.uid);
  DressForHome();
}

void UIUserInfoPopup::ShowUser() {
  constexpr int32_t kID = 1255;
  const UserData& user = *account().UserData;
  if (kIconTex) kIconTex->setTexture(GameSupport::GetUserMarkIconTexture());
  setActive(kIconEditNoticeSpr, !account().NewIconList.empty());
  FLocalizeString::SetLabel(kLevelLabel, toText(user.Level));
  FLocalizeString::SetLabel(kNameLabel, user.NickName);
  FLocalizeString::SetLabel(kWordLabel, WordShown());
  FLocalizeString::SetLabel(kIDLabel, kID, user.UUID);
  setActive(kIDLabel, user.UUID != 0);  // servers give it
  if (!kExpGaugeUnit) return;
  const float part = GameSupport::GetAccountLevelExpGauge(user.Level, user.Exp);
  kExpGaugeUnit->InitGaugeUnit(part, 0);
  // The way over a whole number limits the percentage to two decimals: a part of 0.125 becomes
  // 1250, then 12.5, and reads 12.5%. The format leaves out zeros at the end, so 0.5 reads 50%.
  kExpGaugeUnit->SetText(fillIn("{0:0.##}%", toInt(part * 100.0f * 100.0f) / 100.0));
}

std::string UIUserInfoPopup::WordShown() const {
  constexpr int32_t kNoWord = 1260;
  const std::string& word = account().UserData->UserWord;
  // An empty word gives the standing text, both for the label in ShowUser and as the first content
  // of the input field in OnClick_WordEditBtn.
  return word.empty() ? FLocalizeString::Instance()->GetText(kNoWord) : word;
}

void UIUserInfoPopup::ShowNumbers() {
  const UserData& user = *account().UserData;
  FLocalizeString::SetLabel(kNormalLoginCountLabel, eTEXTID::DAYS_TEXT, user.LoginTotalCount);
  FLocalizeString::SetLabel(kContiLoginLabelCountLabel, eTEXTID::DAYS_TEXT, user.LoginContinuityCount);
  FLocalizeString::SetLabel(kMileagePointCountLabel, eTEXTID::GOODSTEXT,
                            user.GetGoods(eGOODSTYPE::SUPPORTERPOINT));
  FLocalizeString::SetLabel(kRoomPointCountLabel, eTEXTID::GOODSTEXT, user.GetGoods(eGOODSTYPE::ROOMPOINT));
  FLocalizeString::SetLabel(kHaveSupporterCountLabel, toText(account().CardList.size()));
  FLocalizeString::SetLabel(kHaveWeaponCountLabel, toText(account().WeaponList.size()));
}

void UIUserInfoPopup::ShowCardTeam() {
  // A CardFormationID of 0 means no team. The slot is then hidden and not updated, and
  // kCardTeamNoneObj takes its place.
  const bool hasTeam = account().UserData->CardFormationID != 0;
  Utility::SetActive(kCardTeamNoneObj, !hasTeam);
  setActive(kCardTeamSlot, hasTeam);
  if (hasTeam && kCardTeamSlot) kCardTeamSlot->UpdateSlot(eCharSelectFlag::USER_INFO);
}

void UIUserInfoPopup::ShowBuild() {
  const AppMgr& app = *AppMgr::Instance();
  const Config& build = app.config();
  setActive(kTestTextLabel, app.DebugInfo);
  // The text is put together only when the label is shown.
  if (!app.DebugInfo) return;
  FLocalizeString::SetLabel(
      kTestTextLabel,
      fillIn("Svn Revision  : {0}\nVersion : {1}\nServer Version : {2}.{3}\nReview : {4}\nResPlatform : {5}",
             build.m_svnrevision, build.m_version, build.m_serverversionmain, build.m_serverversionsub,
             app.Review ? "True" : "False", enumName(app.ResPlatform)));
}

// --- Icon, name and word

static void showIcons() { LobbyUIManager::Instance()->ShowUI("UserIconSeletePopup"); }

// The list of the player's icons comes when it is first needed.
void UIUserInfoPopup::OnClick_IconEditBtn() {
  // The icon in use serves as the test: the player must own it, so if the account doesn't know it,
  // the list hasn't come yet and is asked for first.
  if (account().IsUserMark(account().UserData->UserMarkID)) return showIcons();
  Send_ReqUserMarkList({this, &UIUserInfoPopup::OnNetUserMarkList});
}
void UIUserInfoPopup::OnNetUserMarkList(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failed answer nothing opens, and the next press asks again.
  if (result == 0) showIcons();
}

void UIUserInfoPopup::OnClick_NameEditBtn() {
  constexpr int32_t kTitle = 3072, kText = 3073;
  const ::GameConfig& config = CurrentGameConfig();
  InputFieldPopup::Show(kTitle, kText, account().UserData->NickName, config.NameMaxLength,
                        config.NameAddLength, false, {this, &UIUserInfoPopup::OnNickNameSubmit});
}
void UIUserInfoPopup::OnNickNameSubmit() {
  // Reading the text also closes the input field, so it is gone before the server answers. A
  // refused name leaves the old one on the screen.
  Send_ReqUserSetName(InputFieldPopup::GetInputTextWithClose(),
                      {this, &UIUserInfoPopup::OnNetSetUserNickName});
}
void UIUserInfoPopup::OnNetSetUserNickName(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The answer's packet isn't read here. Renewal takes the name from the account, which must hold
  // the new one by the time this runs.
  Renewal(true);
  LobbyUIManager::Instance()->Renewal("TopPanel");
}

void UIUserInfoPopup::OnClick_WordEditBtn() {
  constexpr int32_t kTitle = 3074, kText = 3075;
  const ::GameConfig& config = CurrentGameConfig();
  InputFieldPopup::Show(kTitle, kText, WordShown(), config.WordMaxLength, config.WordAddLength, true,
                        {this, &UIUserInfoPopup::OnWordEditSubmit});
}
void UIUserInfoPopup::OnWordEditSubmit() {
  Send_ReqUserSetCommentMsg(InputFieldPopup::GetInputTextWithClose(),
                            {this, &UIUserInfoPopup::OnNetSetUserWord});
}
void UIUserInfoPopup::OnNetSetUserWord(int32_t result, std::shared_ptr<PktMsgType>) {
  // As with the name, the new word is taken from the account and not from the packet.
  if (result == 0) Renewal(true);
}

void UIUserInfoPopup::OnClick_CopyToUserUUID() {
  constexpr int32_t kPlayerID = 1507;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  clipboard::setText(toText(account().UserData->UUID));
  MessageToastPopup::Show(texts.GetText(eTEXTID::COPIED, texts.GetText(kPlayerID)));
}

// --- The main hero, and the team of cards

void UIUserInfoPopup::OnClick_MainCharBtn() { LobbyUIManager::Instance()->ShowUI("MainCharSetPopup"); }

void UIUserInfoPopup::SeleteMainChar(int64_t cuid) {
  Send_ReqChangeMainChar(cuid, {this, &UIUserInfoPopup::OnNetCharMain});
}
void UIUserInfoPopup::OnNetCharMain(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kDone = 3022;
  if (result != 0) return;
  LobbyView::Instance().ChangeMainChar();
  MessageToastPopup::Show(kDone);
  // The stage still holds the former hero at this point. ShowMainChar sees that the CUID is
  // another one and sets up the new hero.
  Renewal(true);
  // The main hero is looked up again after the change, so the voice belongs to the new one; if
  // there is none, nothing is played.
  if (const auto hero = account().GetMainChar())
    VoiceMgr::Instance()->PlayChar(eVOICECHAR::MainChar, hero->TableID, -1);
}

void UIUserInfoPopup::OnClick_ChanegeBtn() {
  // The board is filled before the popup is shown, so the value is there from its first moment.
  // ShowCardTeam gives the slot the same flag.
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::USER_INFO);
  LobbyUIManager::Instance()->ShowUI("ArmoryPopup");
}
