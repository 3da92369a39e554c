/*
 * Prepares an arena match: it draws both teams, lets the player switch three helps on and off, and
 * starts the fight. The choices live as flags in GameInfo, so they outlast this popup, while the
 * item stacks behind them are looked up again at Renewal. InitComponent therefore has to be
 * followed by Renewal. A match goes from the team check through taking out skills to the server's
 * answer and then the scene; a friendly one skips the request.
 */
#include "lobby/arena/UIArenaBattleConfirmPopup.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/stage_entry.h"
#include "requests/arena.h"
#include "rules/account_growth.h"
#include "rules/arena_power.h"
#include "rules/character_growth.h"
#include "rules/interrupted_run.h"
#include "screens/MessagePopup.h"
#include "screens/UILoadingPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaBattleConfirmPopup)
SCREEN_LAYOUT(UIArenaBattleConfirmPopup, {.scenes = {"Lobby"},
                                          .values = {{"Type", "Popup"}, {"kPopupGoodsType", "BASEBP"}},
                                          .clips = {{2, {}}}})

using enum eGOODSTYPE;

void UIArenaBattleConfirmPopup::onShown() {
  InitComponent();
  Super::onShown();
}

// Only the item rows are found here; uid goes back to 0 and the coins count as too dear until
// UseItemCheck has looked.
void UIArenaBattleConfirmPopup::InitComponent() {
  const auto itemOf = [](eITEMSUBTYPE kind) {
    return Rows().FindItem([kind](const auto& row) {
      return row.Type == toNumber(eITEMTYPE::MATERIAL) && row.SubType == toNumber(kind);
    });
  };
  attack_ = {itemOf(eITEMSUBTYPE::MATERIAL_ARENA_ATKBUFF)};
  defence_ = {itemOf(eITEMSUBTYPE::MATERIAL_ARENA_DEFBUFF)};
  canBuyCoins_ = false;
}

bool UIArenaBattleConfirmPopup::IsFriendly() {
  // The key's presence decides, whatever its value.
  return UIValue::Instance()->ContainsKey(EParamType::IsFriendPVP);
}

void UIArenaBattleConfirmPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!GameSupport::HasOpponent()) return;
  // Has to run before the flags are drawn, since it clears those that can't be paid for or have no
  // item left.
  UseItemCheck();
  const GameInfo& chosen = account();
  setActive(kATKupSelSpr, chosen.ArenaATK_Buff_Flag);
  setActive(kDEFupSelSpr, chosen.ArenaDEF_Buff_Flag);
  setActive(kGoldupSelSpr, chosen.ArenaGold_Buff_Flag);
  const bool isFriendly = IsFriendly();
  for (SceneObject* helps : DisableObjsInFriendPVP) Utility::SetActive(helps, !isFriendly);
  Utility::SetActive(kFriendlyObj, isFriendly);
  if (kUserSlot) {
    kUserSlot->UpdateSlot(isFriendly, nullptr, false);
    kUserSlot->SetSynastryTeam(false);
    // Comes after UpdateSlot, which writes the plain power into the same label.
    kUserSlot->SetUserTeamPower(!isFriendly && chosen.ArenaATK_Buff_Flag,
                                !isFriendly && chosen.ArenaDEF_Buff_Flag);
  }
  if (kEnemySlot) {
    kEnemySlot->UpdateSlot(isFriendly, chosen.MatchTeam, true);
    kEnemySlot->SetSynastryTeam(true);
  }
}

// --- What helps

void UIArenaBattleConfirmPopup::UseItemCheck() {
  CheckItem(attack_, kATKupCntLabel, account().ArenaATK_Buff_Flag);
  CheckItem(defence_, kDEFupCntLabel, account().ArenaDEF_Buff_Flag);

  const int32_t price = GameSupport::GetArenaCoinBuffPrice();
  canBuyCoins_ = account().UserData->IsGoods(GOLD, price);
  if (!canBuyCoins_) account().ArenaGold_Buff_Flag = false;
  if (kGoodsUnit) {
    kGoodsUnit->InitGoodsUnit(GOLD, price, true, false);
    // Green marks a price that differs from the configured one, as long as the player can pay it.
    if (canBuyCoins_ && price != CurrentGameConfig().ArenaCoinBuffPrice)
      kGoodsUnit->SetText(
          FLocalizeString::Instance()->GetText(eTEXTID::GREEN_TEXT_COLOR, fillIn("{0:#,##0}", price)));
  }
  if (kSerachGoods) kSerachGoods->InitGoodsUnit(GOLD, GameSupport::GetArenaSearchPrice(), true, false);
  if (kArenaBattleGoods) kArenaBattleGoods->InitGoodsUnit(BP, CurrentGameConfig().ArenaUseBP, true, false);
}

void UIArenaBattleConfirmPopup::CheckItem(ItemBuff& buff, Label* count, bool& isChosen) {
  const auto& owned = account().ItemList;
  // Type and subtype are compared, not the ID, so the first stack of that kind is taken even if
  // its table ID differs from the row's.
  const auto stack = std::ranges::find_if(owned, [&](const Shared<ItemData>& item) {
    return buff.row && item->TableData && item->TableData->Type == buff.row->Type &&
           item->TableData->SubType == buff.row->SubType;
  });
  const bool isThere = stack != owned.end();
  buff.uid = isThere ? (*stack)->ItemUID : 0;
  // Without a stack the choice falls, which keeps a uid of 0 out of the list that OnArenaStart
  // sends.
  isChosen = isChosen && isThere;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(
      count, isThere ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
      texts.GetText(eTEXTID::STACK_COUNT_TXT, isThere ? account().GetItemIDCount((*stack)->TableID) : 0));
}

// isChosen is the flag in GameInfo itself, so the change stays there and Renewal redraws marks and
// power from it.
void UIArenaBattleConfirmPopup::Toggle(bool canBeChosen, bool& isChosen) {
  if (!canBeChosen) return;
  isChosen = !isChosen;
  Renewal();
}
void UIArenaBattleConfirmPopup::OnClick_ATKupBtn() { Toggle(attack_.uid != 0, account().ArenaATK_Buff_Flag); }
void UIArenaBattleConfirmPopup::OnClick_DEFupBtn() {
  Toggle(defence_.uid != 0, account().ArenaDEF_Buff_Flag);
}
void UIArenaBattleConfirmPopup::OnClick_GoldupBtn() { Toggle(canBuyCoins_, account().ArenaGold_Buff_Flag); }

void UIArenaBattleConfirmPopup::ShowItem(const ItemBuff& buff) {
  if (!buff.row) return;
  UIValue::Instance()->SetValue<EParamType::ItemUID>(-1);
  UIValue::Instance()->SetValue<EParamType::ItemTableID>(buff.row->ID);
  lobby_panels::ShowPopup("ItemInfoPopup");
}

void UIArenaBattleConfirmPopup::OnClick_CharTypeChartBtn() { lobby_panels::ShowPopup("CharTypeChartPopup"); }

// --- Another opponent

void UIArenaBattleConfirmPopup::OnClick_SearchBtn() {
  GameSupport::SearchArenaOpponent({this, &UIArenaBattleConfirmPopup::OnNet_AckArenaEnemySearch});
}

void UIArenaBattleConfirmPopup::OnNet_AckArenaEnemySearch(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kOpponentComes = 2;
  if (result != 0) return;
  for (const char* screen : {"TopPanel", "GoodsPopup"}) LobbyUIManager::Instance()->Renewal(screen);
  PlayAnimtion(kOpponentComes);
  // Order matters: InitComponent drops the old uids, then Renewal finds the stacks again and draws
  // the new MatchTeam. The chosen flags stay, unless they can no longer be met.
  InitComponent();
  Renewal();
}

// --- The match

void UIArenaBattleConfirmPopup::OnClick_BattleBtn() {
  if (GameSupport::ArenaTeamCheckFlag()) ArenaTeamSkillOut();
}

void UIArenaBattleConfirmPopup::ArenaTeamSkillOut() {
  // One member at a time: the callback begins the list again, and only a pass that finds nobody
  // reaches OnArenaStart. If the second of three is held up, the first is passed over, the second
  // handled, and the next pass checks from the first again.
  for (const int64_t uid : account().TeamcharList) {
    const auto member = account().GetCharData(uid);
    if (!member || !GameSupport::GetCharLastSkillSlotCheck(*member)) continue;
    // The Ref lets the callback find out whether the popup still exists.
    return TakeOutLastSkill(*member, [popup = Ref<UIArenaBattleConfirmPopup>(this)] {
      if (popup) popup->ArenaTeamSkillOut();
    });
  }
  OnArenaStart();
}

void UIArenaBattleConfirmPopup::OnArenaStart() {
  // A friendly match has no season check, ticket, items or request; it goes straight to the scene.
  if (IsFriendly()) return EnterArena();
  if (GameSupport::LeaveEndedSeason()) return;
  if (!GameSupport::IsCheckTicketBP(CurrentGameConfig().ArenaUseBP) || !GameSupport::ArenaTeamCheckFlag())
    return;
  Requests::Uids items;
  if (account().ArenaATK_Buff_Flag) items.push_back(attack_.uid);
  if (account().ArenaDEF_Buff_Flag) items.push_back(defence_.uid);
  Send_ReqArenaGameStart(items, account().ArenaGold_Buff_Flag,
                         {this, &UIArenaBattleConfirmPopup::OnNet_AckArenaGameStart});
}

void UIArenaBattleConfirmPopup::OnNet_AckArenaGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // Noted only once the server has agreed, and before the scene changes; a friendly match doesn't
  // come through here.
  GameSupport::NoteMatchBegun();
  EnterArena();
}

void UIArenaBattleConfirmPopup::EnterArena() {
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::LobbyToArena), -1);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Stage, "Stage_PVP");
}

// --- Closing

void UIArenaBattleConfirmPopup::OnClickClose() {
  constexpr int32_t kLetGo = 3172;
  if (IsFriendly()) {
    // Left on the board, the key would make the next match friendly too.
    UIValue::Instance()->RemoveValue(EParamType::IsFriendPVP);
    return Close();
  }
  // The callback is Close, not OnClickClose, which would ask again.
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kLetGo, eTEXTID::YES, eTEXTID::NO,
                    {this, &UIArenaBattleConfirmPopup::Close});
}
