// Weapons and cards grow, with the program's own content and a game server beside it: they wake as the server
// says, and whatever becomes of a request, the player can leave its screen afterwards.

#include <set>

#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/growth/UIGradeUpPopups.h"
#include "lobby/inventory/growth/UILevelUpPopups.h"
#include "lobby/inventory/info/ThingInfoPopup.h"
#include "lobby/inventory/skill_growth/EnchantPopup.h"
#include "lobby/inventory/skill_growth/UICardTypeChangePopup.h"
#include "lobby/inventory/skill_growth/UIGradeUpResultPopups.h"
#include "lobby/inventory/skill_growth/UISkillLevelUpPopups.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/card_growth.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Weapons and cards are levelled, awakened, enchanted, changed in type and taken apart through the
// real popups, against a server that can also be told to refuse, cut or delay a request. The
// fixture gives the same things to both sides, opens a screen for them, presses its main button
// and closes the result. kThing is what grows, as weapon and as card, and kCopy is a second
// weapon, used as material for the skill. Tests then compare both sides and check that the screen
// can be left.
constexpr int64_t kThing = 901, kCopy = 902;
// At this level both the weapon and the card given below can be awakened.
constexpr uint8_t kHighest = 20;

// Things are given under fixed ids and can be given again, which sets them back to a known state
// between passes.
class GrowthAnswers : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  Account& onServer() { return *server.world.accounts.begin()->second; }

  // As if a mail had brought it; what was there under its id goes.
  template <class Piece, class Id, class Data, class Key>
  void give(const Piece& piece, Id Piece::*id, std::vector<Piece>& kept, SharedList<Data>& list,
            Key Data::*key) {
    std::erase_if(kept, [&](const Piece& old) { return old.*id == piece.*id; });
    // The two sides keep the id in different types, so it is converted before it is compared.
    std::erase_if(list, [&](const auto& old) { return (*old).*key == static_cast<Key>(piece.*id); });
    kept.push_back(piece);
    list.emplace_back(std::make_shared<Data>())->SetPktData(piece);
  }
  void giveWeapon(uint64_t uid, uint8_t level, uint8_t light = 0) {
    PktInfoWeapon::Piece weapon;
    weapon.weaponUID_ = uid;
    weapon.tableID_ = weapon.skillLv_ = 1;
    weapon.lv_ = level;
    weapon.encLv_ = light;
    give(weapon, &PktInfoWeapon::Piece::weaponUID_, onServer().weapons_.infos_, account().WeaponList,
         &WeaponData::WeaponUID);
  }
  void giveItems(uint32_t id, uint32_t count) {
    PktInfoItem::Piece stack;
    stack.itemUID_ = stack.tableID_ = id;
    stack.cnt_ = count;
    give(stack, &PktInfoItem::Piece::tableID_, onServer().items_.infos_, account().ItemList,
         &ItemData::TableID);
  }
  // Both sides get the same amount, as the client and the server each keep their own count.
  void giveGoods() {
    constexpr int64_t kPlenty = 100'000'000;
    Goods(onServer(), eGOODSTYPE::GOLD) = kPlenty;
    account().UserData->SetGoods(eGOODSTYPE::GOLD, kPlenty);
  }
  void giveAll(uint8_t level) {
    // The copy is given last and so ends up at the back of the server's weapons.
    for (const uint64_t uid : {uint64_t{kThing}, uint64_t{kCopy}}) giveWeapon(uid, level);
    PktInfoCard::Piece card;
    card.cardUID_ = kThing;
    card.tableID_ = 2;
    card.skillLv_ = 1;
    card.lv_ = level;
    give(card, &PktInfoCard::Piece::cardUID_, onServer().cards_.infos_, account().CardList,
         &CardData::CardUID);
    for (const uint32_t id : {10001u, 10021u}) giveItems(id, 20);  // for levels and for waking
  }

  // All three ids are set because each screen reads its own; the same number serves for weapon and
  // card. The wait's result isn't used, so callers check the popup they get.
  FComponent* open(const char* name) {
    UIValue::Instance()->SetValue<EParamType::WeaponUID>(kThing);
    UIValue::Instance()->SetValue<EParamType::CardUID>(kThing);
    UIValue::Instance()->SetValue<EParamType::EnchantUID>(kThing);
    lobby().ShowUI(name);
    until([name] { return lobby().IsActiveUI(name) && lobby().GetActiveUI(name)->isOpen(); });
    return lobby().GetActiveUI(name);
  }
  // The kind of popup decides what has to be chosen before its button works: a material from the
  // list for levels, the second weapon for a skill, and nothing for awakening.
  static void ask(FComponent* popup) {
    if (auto* levels = dynamic_cast<LevelUpPopup*>(popup)) {
      levels->Choose(levels->Growth().List()[0], true);
      levels->OnClick_LevelUpBtn();
    } else if (auto* skill = dynamic_cast<SkillLevelUpPopup*>(popup)) {
      UIItemListSlot& cell = *skill->kMatItemListSlot;
      // The popup's own cell is filled by hand with the copy and then clicked, as if the player
      // had picked it from the list.
      cell.UpdateSlot(UIItemListSlot::ePosType::Weapon_SkillLevelUpMatList, 0,
                      account().GetWeaponData(kCopy));
      skill->OnClick_Item(cell);
      skill->OnClick_LevelUpBtn();
    } else {
      // The cast to a reference throws for any other popup, so a screen that isn't known here
      // can't pass unnoticed.
      dynamic_cast<GradeUpPopup&>(*popup).OnClick_LevelUpBtn();
    }
  }
  // It is false when the result never appears or doesn't go away. The frames between let it play
  // before it is closed.
  bool dismiss(const char* result) {
    if (!until([result] { return lobby().IsActiveUI(result); })) return false;
    frames(60);
    lobby().GetActiveUI(result)->OnClickClose();
    return until([result] { return !lobby().IsActiveUI(result); });
  }
};

TEST_F(GrowthAnswers, WakeWeaponsAndCards) {
  ASSERT_TRUE(goHome());
  giveAll(kHighest);
  const auto weapon = account().GetWeaponData(kThing);
  const auto card = account().GetCardData(kThing);
  const auto wake = [&](const char* popup, const char* result) {
    ask(open(popup));
    until([&] { return lobby().IsActiveUI(result); });
    const auto* shown = lobby().GetActiveUI<GradeUpResultPopup>(result);
    // The text is read before the result is dismissed, and stays empty if there was none.
    const std::string level = shown ? shown->kLevelLabel->text() : "";
    EXPECT_TRUE(dismiss(result));
    return level;
  };
  const std::string ofWeapon = wake("WeaponGradeUpPopup", "ResultWeaponGradeUpPopup");
  const std::string ofCard = wake("CardGradeUpPopup", "ResultCardGradeUpPopup");
  // After awakening, the level is 1 again and the maximum is that of the new Wake; the weapon
  // already has it when this line runs.
  EXPECT_EQ(ofWeapon, GameSupport::GetLevelText(211, 1, GameSupport::GetWeaponMaxLevel(*weapon)));
  EXPECT_EQ(ofCard, GameSupport::GetLevelText(211, 1, GameSupport::GetMaxLevelCard(*card)));
  EXPECT_EQ(weapon->Wake, 1);
  EXPECT_EQ(card->Wake, 1);
  // The last weapon on the server is the copy, so this shows that the request touched one weapon
  // only.
  EXPECT_EQ(onServer().weapons_.infos_.back().wake_, 0) << "the other one sleeps on";
  EXPECT_EQ(onServer().cards_.infos_.back().wake_, 1);
  // From 20, one went to the weapon and one to the card.
  EXPECT_EQ(account().GetItemData(10021)->Count, 18) << "one for each";
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD),
            static_cast<int64_t>(onServer().goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)]));
}

TEST_F(GrowthAnswers, LetThePlayerLeaveWhateverTheyAre) {
  ASSERT_TRUE(goHome());
  struct Case {
    const char* popup;
    RmiId request;
    uint8_t level;
    const char* result;  // none: the screen itself shows it
  };
  using Message = ProductC2S::Common;
  const Case cases[] = {
      {"WeaponLevelUpPopup", Message::ReqLvUpWeapon, 1, nullptr},
      {"WeaponGradeUpPopup", Message::ReqWakeWeapon, kHighest, "ResultWeaponGradeUpPopup"},
      {"CardGradeUpPopup", Message::ReqWakeCard, kHighest, "ResultCardGradeUpPopup"},
      {"WeaponSkillLevelUpPopup", Message::ReqSkillLvUpWeapon, 1, "ResultWeaponSkillLevelUpPopup"}};
  const std::function<void(FComponent&)> ways[] = {[](FComponent& popup) { popup.OnClickClose(); },
                                                   [](FComponent&) { lobby().OnEscape(); },
                                                   [](FComponent&) { lobby().HomeBtnEvent(); }};
  // Every pass moves one on and every screen one more. The first screen meets ways 0, 1, 2, the
  // second 1, 2, 0, the third 2, 0, 1. Without the extra step, a trouble would meet the same way
  // on each screen, as there are three of both.
  size_t way = 0;  // each screen and each trouble meets all of them
  for (const Case& c : cases) {
    for (const Trouble trouble : {Trouble::Refuse, Trouble::Cut, Trouble::Delay}) {
      SCOPED_TRACE(fillIn("{0}, trouble {1}, way {2}", c.popup, static_cast<int32_t>(trouble), way % 3));
      // The things are given anew each time, since an earlier pass may have used or changed them.
      giveAll(c.level);
      // The server holds this for the next request of that kind.
      server.world.troubles.emplace(c.request, trouble);
      FComponent* popup = open(c.popup);
      ASSERT_TRUE(popup);
      ask(popup);
      // A refusal or a cut ends in a message to be answered; a delay still succeeds, so its result
      // is awaited instead.
      if (trouble != Trouble::Delay) {
        ASSERT_TRUE(until(isAsked));
        answer();
        if (trouble == Trouble::Cut) {  // the way back leads over the title
          ASSERT_TRUE(start());
          ASSERT_TRUE(until(isHome));
          frames(60);
        }
      } else if (c.result) {
        ASSERT_TRUE(dismiss(c.result));
      } else {
        ASSERT_TRUE(until([] { return account().GetWeaponData(kThing)->Exp > 0; }));
        frames(180);  // the gauge fills
      }
      // The trouble was used up, which proves that the request really reached the server.
      EXPECT_TRUE(server.world.troubles.empty());
      // After a cut, or when the result took the screen with it, the old pointer is no longer the
      // open popup, so it is fetched again.
      if (!lobby().IsActiveUI(c.popup)) popup = open(c.popup);
      frames(30);
      ASSERT_TRUE(until([] { return !lobby().IsActiveUI("WaitPopup"); })) << "its cover fades slowly";
      ways[way++ % 3](*popup);
      EXPECT_TRUE(until([&] { return !lobby().IsActiveUI(c.popup); }));
      EXPECT_TRUE(isHome());
    }
    ++way;
  }
}

TEST_F(GrowthAnswers, GiveLightOrNot) {
  constexpr int32_t kLast = 4;  // the step that fails most often
  ASSERT_TRUE(goHome());
  giveGoods();
  const auto step = economy::EnchantStep::From(Rows(), 1, kLast);
  ASSERT_TRUE(step.isPossible);
  // This is given once and has to last for up to 60 tries.
  for (const auto& material : step.materials) giveItems(static_cast<uint32_t>(material.item), 5000);
  std::set<int32_t> seen;
  // The outcome is left to chance, so it is tried until success and failure have both been seen.
  for (int32_t tries = 0; seen.size() < 2 && tries < 60; ++tries) {
    // A success raises the light, so every try starts again from a weapon at kLast.
    giveWeapon(kThing, 1, kLast);
    auto* popup = dynamic_cast<EnchantPopup*>(open("WeaponEnchantPopup"));
    ASSERT_TRUE(popup);
    popup->OnClick_Enchant();
    const auto shown = [&] {
      return popup->kDirectSuccess->activeSelf() || popup->kDirectFail->activeSelf();
    };
    ASSERT_TRUE(until(shown));
    const bool succeeded = popup->kDirectSuccess->activeSelf();
    // The close is pressed too early on purpose: while the result plays, it must not take effect.
    popup->OnClickClose();
    EXPECT_FALSE(popup->bClose()) << "the result is still to be seen";
    frames(90);
    // This ends the result, and only then can the popup itself be closed.
    popup->OnClick_CloseFX();
    ASSERT_TRUE(until([&] { return !shown(); }));
    // The bool counts as 0 or 1: a success gives 5, a failure leaves 4 and takes nothing away.
    EXPECT_EQ(account().GetWeaponData(kThing)->EnchantLv, kLast + succeeded);
    seen.insert(succeeded);
    frames(60);
    popup->OnClickClose();
    ASSERT_TRUE(until([] { return !lobby().IsActiveUI("WeaponEnchantPopup"); }));
  }
  EXPECT_EQ(seen.size(), 2u);
}

TEST_F(GrowthAnswers, GiveCardsAnotherTypeAndTakeWeaponsApart) {
  ASSERT_TRUE(goHome());
  giveAll(1);
  giveGoods();
  // Requests that cost something ask first; yes is pressed once the question is there.
  const auto agree = [&] {
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
  };
  auto* types = dynamic_cast<UICardTypeChangePopup*>(open("CardTypeChangePopup"));
  ASSERT_TRUE(types);
  types->OnBtnTypeSelect2();
  types->OnBtnGoldConfirm();
  agree();
  EXPECT_TRUE(dismiss("ResultCardTypeChangePopup"));
  EXPECT_EQ(GameSupport::GetCardType(*account().GetCardData(kThing)), 3);
  // The card was the last one given, so it is at the back, and the server must agree with the
  // account.
  EXPECT_EQ(onServer().cards_.infos_.back().type_, 3);

  auto* info = dynamic_cast<ThingInfoPopup*>(open("WeaponInfoPopup"));
  ASSERT_TRUE(info);
  info->OnClick_Decomposition();
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("DecompositionPopup"); }));
  // The first button merely opens this popup; the weapon goes when it is confirmed here.
  lobby().GetUI<UIDecompositionPopup>("DecompositionPopup")->OnClick_Decomposition();
  EXPECT_TRUE(dismiss("RewardListPopup"));
  EXPECT_FALSE(account().GetWeaponData(kThing));
  // The screen showed a weapon that no longer exists, so it has to close without being told to.
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("WeaponInfoPopup"); }));
}

}  // namespace
