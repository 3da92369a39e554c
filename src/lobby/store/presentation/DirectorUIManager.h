#pragma once
// DirectorUIManager: celebrates what the player has got or grown, each with a short scene: wishes, rewards, a
// new hero, a step up. Meanwhile the lobby steps aside, and it is back however the scene ends.
//
//   DirectorUIManager::Instance()->CardBookList = before;  // the collection book, as it was before the wish
//   DirectorUIManager::Instance()->PlayGacha(goods->DrtType);
//
// The scenes are templates of the bundle "director". Where one is missing, what follows it comes at once: the
// result popup, the reward list, the callback. So callers never wait for a scene that there isn't. Whoever
// renews screens after an answer does so before it calls.

#include <map>
#include <string>

#include "core/Singleton.h"
#include "lobby/store/presentation/UIDirectorCommonPopup.h"
#include "screens/Director.h"
#include "state/records/equipment.h"
#include "state/records/server.h"

class ItemWakeUpDirector;

class DirectorUIManager : public FMonoSingleton<DirectorUIManager> {
  CLASS(DirectorUIManager, FMonoSingleton<DirectorUIManager>)

  // --- Wishes. The account's RewardList has what came of them, in the order in which it is shown, with new
  // cards marked. "GachaResultPopup" follows.
  SharedList<CardBookData> CardBookList;  // without the cards that came: whoever wishes sets it
  void PlayGacha(int32_t type);           // 1: one prize, 2: five, others: ten
  void PlayGachaGold();
  void PlayGachaRestoration();
  void SkipGacha();                  // straight to the result
  void NextPrize();                  // this one was seen
  void PlayGachaNewCardGreeings();   // then the result once more
  void NextGachaNewCardGreeings();   // ends the present greeting
  int32_t GetGachaNewCount() const;  // who still wants to greet

  // --- What else was got
  // "RewardListPopup" follows; `callback` is called when the player closes it.
  void PlayRewardOpen(std::string title, std::string text, SharedList<RewardData> rewards,
                      Callback<void()> callback = {});
  void PlayCharBuy(int32_t tableid, Callback<void()> callback = {});  // called at its end
  // Cards of the RewardList that the book didn't have before.
  void PlayNewCardGreeings(SharedList<CardBookData> precardbooklist);

  // --- What has grown. False: there is no scene, and the caller shows the result by itself.
  bool PlayCharGradeUp(int32_t tableid);
  bool PlayMaxLevel();  // of the card or weapon that the board names
  bool PlayWeaponWakeUp(const WeaponData& weapon);
  bool PlayCardWakeUp(const CardData& card);
  bool PlayGemWakeUp(const GemData& gem);

  bool OnClick_Next();  // the scene that waits for the player ends; false without one

 private:
  // What lies over a scene that waits for the player.
  struct Overlay {
    std::string_view popup;
    float comes = 0;  // seconds from its beginning; of the common popup only the button
    UIDirectorCommonPopup::eUITYPE button = UIDirectorCommonPopup::eUITYPE::NONE;
    const GameTable::Character::Param* hero = nullptr;  // who is introduced
  };

  Director* Load(const std::string& name);
  Director* LoadAnew(const std::string& name);  // ends one that still waits for the player
  bool Present(Director* scene, const Overlay& overlay, const Callback<void()>& next = {});
  template <class Thing>
  bool WakeUp(const Thing& thing, void (ItemWakeUpDirector::*show)(const Thing&), std::string_view result);
  void Open(const std::string& scene, const Callback<void()>& next);

  Routine Pull(Ref<Director> scene, SharedList<RewardData> rewards);
  Routine Watch(Ref<Director> scene);
  Routine WatchThen(Ref<Director> scene, Callback<void()> next);
  Routine WaitForPlayer(Ref<Director> scene, Overlay overlay, Callback<void()> next);
  Routine Greet(SharedList<RewardData> rewards, SharedList<CardBookData> book, bool isPull);

  std::map<std::string, Ref<Director>> scenes_;
  Ref<Director> waiting_;  // for the player
  Ref<Director> prize_;    // the scene of the present one
  RoutineHandle pull_;
  float checkLookTime_ = 0;  // seconds of the present greeting
};
