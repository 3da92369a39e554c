#include "lobby/store/presentation/DirectorUIManager.h"

#include <algorithm>

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/LobbyView.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/lobby_music.h"
#include "lobby/shell/HiddenLobby.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/GachaDirector.h"
#include "lobby/store/presentation/HeroOnShow.h"
#include "lobby/store/presentation/ItemDirectors.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(DirectorUIManager)

static constexpr int32_t kSeenSound = 19;
static constexpr std::string_view kButtons = "DirectorCommonPopup";

// --- What lives as long as something is shown, and so ends however that ends

// The lobby is out of sight, and the night is heard in place of its song.
class Interlude {
 public:
  Interlude() {
    LobbyView::Instance().EnableCamera(false);
    constexpr int32_t kNight = 2003;
    SoundManager::Instance()->StopBgm();
    SoundManager::Instance()->PlayBgm(kNight, 1, true);
  }
  ~Interlude() {
    if (Lifecycle::isTearingDown() || Lifecycle::isQuitting()) return;
    LobbyView::Instance().EnableCamera(true);
    GameSupport::PlayLobbyBGM(-1);
    if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  }
  Interlude(const Interlude&) = delete;

 private:
  const HiddenLobby hidden_;
};

// A popup over a scene.
class ShownOver {
 public:
  explicit ShownOver(std::string_view name, bool bani = true)
      : popup_(name.empty() ? nullptr : LobbyUIManager::Instance()->ShowUI(name, bani)), bani_(bani) {}
  ~ShownOver() {
    if (IsOpen()) popup_->SetUIActive(false, bani_);
  }
  ShownOver(const ShownOver&) = delete;
  bool IsOpen() const { return popup_ && popup_->object()->activeSelf() && !popup_->bClose(); }
  template <class T = FComponent>
  T* Get() const {
    return dynamic_cast<T*>(popup_.get());
  }

 private:
  Ref<FComponent> popup_;
  bool bani_;
};

class PlayingScene {
 public:
  explicit PlayingScene(Ref<Director> scene) : scene_(std::move(scene)) {
    scene_->Init(nullptr);
    scene_->Play();
  }
  ~PlayingScene() {
    if (!scene_) return;
    scene_->ForceQuit();
    scene_->object()->setActive(false);
  }
  PlayingScene(const PlayingScene&) = delete;
  bool HasEnded() const { return !scene_ || scene_->isEnd; }

 private:
  Ref<Director> scene_;
};

// --- Scenes

Director* DirectorUIManager::Load(const std::string& name) {
  Ref<Director>& scene = scenes_[name];
  if (!scene && !name.empty()) scene = GameSupport::CreateDirector(name);
  if (scene) scene->object()->setParent(object(), false);
  return scene;
}

Director* DirectorUIManager::LoadAnew(const std::string& name) {
  stop("waiting");
  if (const Director* old = scenes_[name]) destroy(old->object());
  return Load(name);
}

Routine DirectorUIManager::Watch(Ref<Director> scene) {
  if (!scene) co_return;
  const PlayingScene playing(scene);
  while (!playing.HasEnded()) co_await nextFrame();
}

// --- Wishes

void DirectorUIManager::PlayGacha(int32_t type) {
  const char* scene = type == 1 ? "drt_gacha_01s" : type == 2 ? "drt_gacha_05s" : "drt_gacha_10s";
  pull_ = restart("pull", Pull(Load(scene), account().RewardList));
}

static void showPulled() {
  UIValue::Instance()->RemoveValue(EParamType::GachaRewardIndex);
  SoundManager::Instance()->PlayUISnd(kSeenSound);
  LobbyUIManager::Instance()->Renewal("GachaPanel");
  LobbyUIManager::Instance()->ShowUI("GachaResultPopup");
}

// Gems and items are as rare one grade earlier. Anything else counts like the prize before it.
static int32_t rareFrom(const RewardData& prize, int32_t before) {
  switch (static_cast<eREWARDTYPE>(prize.Type)) {
    case eREWARDTYPE::CARD:
    case eREWARDTYPE::WEAPON: return toNumber(eGRADE::GRADE_SR);
    case eREWARDTYPE::GEM:
    case eREWARDTYPE::ITEM: return toNumber(eGRADE::GRADE_R);
    default: return before;
  }
}

static const char* revealOf(int32_t grade, int32_t rare) {
  if (grade < rare) return "drt_gacha_open_n";
  return grade == rare ? "drt_gacha_open_sr" : "drt_gacha_open_ur";
}

Routine DirectorUIManager::Pull(Ref<Director> scene, SharedList<RewardData> rewards) {
  {
    const Interlude interlude;
    UIValue::Instance()->RemoveValue(EParamType::GachaRewardIndex);
    const ShownOver over("GachaConfirmPopup", false);
    co_await Watch(scene);
    const auto* lights = scene ? scene->getInChildren<GachaDirector>() : nullptr;
    const std::vector<int32_t> grades = lights ? lights->listGrade() : std::vector<int32_t>();
    int32_t rare = toNumber(eGRADE::GRADE_SR);
    for (size_t i = 0; i < rewards.size(); ++i) {
      rare = rareFrom(*rewards[i], rare);
      const int32_t grade = i < grades.size() ? grades[i] : toNumber(rewards[i]->eGrade);
      const Ref<Director> reveal = Load(revealOf(grade, rare));
      if (auto* prize = reveal ? reveal->getInChildren<GachaItemOpen>() : nullptr) prize->Init(*rewards[i]);
      UIValue::Instance()->SetValue<EParamType::GachaGreetings>(true);
      UIValue::Instance()->SetValue<EParamType::GachaRewardIndex>(static_cast<int32_t>(i));
      prize_ = reveal;
      if (reveal && over.Get()) over.Get()->SetUIActive(true, false);
      co_await Watch(reveal);
    }
  }
  showPulled();
}

void DirectorUIManager::SkipGacha() {
  if (!pull_) return;
  pull_.stop();
  showPulled();
}

// A hasty second tap doesn't take the next one along.
void DirectorUIManager::NextPrize() {
  constexpr float kHasty = 0.4f;
  if (prize_ && !prize_->isEnd && prize_->GetTime() >= kHasty) prize_->ForceQuit();
}

void DirectorUIManager::PlayGachaGold() { Open("drt_gacha_gold", Callback<void()>::unowned(showPulled)); }
void DirectorUIManager::PlayGachaRestoration() {
  Open("drt_gacha_gold_02", Callback<void()>::unowned(showPulled));
}

void DirectorUIManager::PlayRewardOpen(std::string title, std::string text, SharedList<RewardData> rewards,
                                       Callback<void()> callback) {
  Open("drt_gacha_gold",
       {this, [=] { MessageRewardListPopup::RewardListMessage(title, text, rewards, callback); }});
}

void DirectorUIManager::Open(const std::string& scene, const Callback<void()>& next) {
  Director* opening = Load(scene);
  opening ? static_cast<void>(restart("opening", WatchThen(opening, next))) : next();
}

// The popup opens before the lobby comes back behind it.
Routine DirectorUIManager::WatchThen(Ref<Director> scene, Callback<void()> next) {
  const Interlude interlude;
  co_await Watch(scene);
  next();
  co_await seconds(0.2f);
}

// --- Scenes that wait for the player

void DirectorUIManager::PlayCharBuy(int32_t tableid, Callback<void()> callback) {
  const auto* row = Rows().FindCharacter(tableid);
  Director* scene = row ? LoadAnew(row->BuyDrt) : nullptr;
  if (!scene) return callback();
  if (auto* hero = scene->getInChildren<HeroOnShow>()) hero->Init(tableid);
  Present(scene, {kButtons, 0.9f * scene->GetDuration(), UIDirectorCommonPopup::eUITYPE::TAPTONEXT, row},
          callback);
}

static void showGrown() {
  if (FComponent* price = LobbyUIManager::Instance()->GetActiveUI("CharGradeUpPopup"))
    price->SetUIActive(false, false);
  LobbyUIManager::Instance()->Renewal("CharInfoPanel");
}

bool DirectorUIManager::PlayCharGradeUp(int32_t tableid) {
  const auto* row = Rows().FindCharacter(tableid);
  Director* scene = row ? LoadAnew(row->GradeUpDrt) : nullptr;
  if (!scene) return false;
  if (auto* hero = scene->getInChildren<HeroOnShow>()) hero->Init(tableid);
  return Present(scene, {"ResultCharGradeUpPopup", 0.4f * scene->GetDuration()},
                 Callback<void()>::unowned(showGrown));
}

bool DirectorUIManager::PlayMaxLevel() {
  Director* scene = LoadAnew("drt_item_outlook_change");
  if (!scene) return false;
  UIValue& board = *UIValue::Instance();
  const auto kind = board.GetValue<EParamType::SelectRewardType>();
  auto* change = scene->getInChildren<ItemChangeDirector>();
  if (change && kind == eREWARDTYPE::CARD)
    if (const auto card = account().GetCardData(board.GetValue<EParamType::CardUID>().value_or(0)))
      change->InitCard(*card);
  if (change && kind == eREWARDTYPE::WEAPON)
    if (const auto weapon = account().GetWeaponData(board.GetValue<EParamType::WeaponUID>().value_or(0)))
      change->InitWeapon(*weapon);
  return Present(scene, {kButtons, scene->GetDuration(), UIDirectorCommonPopup::eUITYPE::CONFIRM});
}

template <class Thing>
bool DirectorUIManager::WakeUp(const Thing& thing, void (ItemWakeUpDirector::*show)(const Thing&),
                               std::string_view result) {
  Director* scene = LoadAnew("drt_item_gradeup");
  if (!scene) return false;
  auto* item = scene->getInChildren<ItemWakeUpDirector>();
  if (item) (item->*show)(thing);
  return Present(scene, {result, item ? item->kDelayShowPopup : 0.6f * scene->GetDuration()});
}

bool DirectorUIManager::PlayWeaponWakeUp(const WeaponData& weapon) {
  return WakeUp(weapon, &ItemWakeUpDirector::InitWeapon, "ResultWeaponGradeUpPopup");
}
bool DirectorUIManager::PlayCardWakeUp(const CardData& card) {
  return WakeUp(card, &ItemWakeUpDirector::InitCard, "ResultCardGradeUpPopup");
}
bool DirectorUIManager::PlayGemWakeUp(const GemData& gem) {
  return WakeUp(gem, &ItemWakeUpDirector::InitGem, "ResultGemGradeUpPopup");
}

bool DirectorUIManager::Present(Director* scene, const Overlay& overlay, const Callback<void()>& next) {
  return static_cast<bool>(restart("waiting", WaitForPlayer(scene, overlay, next)));
}

Routine DirectorUIManager::WaitForPlayer(Ref<Director> scene, Overlay overlay, Callback<void()> next) {
  using enum UIDirectorCommonPopup::eUITYPE;
  {
    const Interlude interlude;
    const bool hasButton = overlay.button != NONE;
    const ShownOver buttons(hasButton ? overlay.popup : "");
    auto* common = buttons.Get<UIDirectorCommonPopup>();
    if (common) common->SetHero(overlay.hero);
    if (common && LobbyUIManager::Instance()->IsActiveUI("BookCharInfoPopup")) common->SetUIType(SKIP);

    const PlayingScene playing(scene);
    waiting_ = scene;
    scene->LockInput(true);
    for (float time = 0; time < overlay.comes && !playing.HasEnded(); time += time::delta())
      co_await nextFrame();
    const ShownOver result(hasButton || playing.HasEnded() ? "" : overlay.popup);
    if (common) common->SetUIType(overlay.button);
    while ((buttons.IsOpen() || result.IsOpen()) && !playing.HasEnded()) co_await nextFrame();
  }
  next();
}

bool DirectorUIManager::OnClick_Next() {
  if (!waiting_ || waiting_->isEnd) return false;
  waiting_->ForceQuit();
  return true;
}

// --- New cards introduce themselves

void DirectorUIManager::PlayGachaNewCardGreeings() {
  restart("greetings", Greet(account().RewardList, CardBookList, true));
}

void DirectorUIManager::PlayNewCardGreeings(SharedList<CardBookData> precardbooklist) {
  restart("greetings", Greet(account().RewardList, std::move(precardbooklist), false));
}

void DirectorUIManager::NextGachaNewCardGreeings() {
  constexpr float kLongEnough = 100;
  checkLookTime_ = kLongEnough;
}

// Each kind of card greets once.
static bool isNewTo(const SharedList<CardBookData>& book, const RewardData& reward) {
  constexpr int32_t kSilent = -1;
  const auto card = account().GetCardData(reward.UID);
  return card && card->TableData && card->TableData->Greetings != kSilent &&
         std::ranges::none_of(book, [&](const auto& known) { return known->TableID == reward.Index; });
}

int32_t DirectorUIManager::GetGachaNewCount() const {
  return static_cast<int32_t>(std::ranges::count_if(account().RewardList, [&](const auto& reward) {
    return reward->bNew && isNewTo(CardBookList, *reward);
  }));
}

Routine DirectorUIManager::Greet(SharedList<RewardData> rewards, SharedList<CardBookData> book, bool isPull) {
  constexpr const char* kResult = "GachaResultPopup";
  {
    const HiddenLobby hidden;
    for (size_t i = 0; i < rewards.size(); ++i) {
      const RewardData& reward = *rewards[i];
      const bool isMeant = isPull ? reward.bNew : reward.Type == toNumber(eREWARDTYPE::CARD);
      if (!isMeant || !isNewTo(book, reward)) continue;
      book.push_back(std::make_shared<CardBookData>(reward.Index, 0));
      const auto voice = VoiceMgr::Instance()->PlaySupporter(eVOICESUPPORTER::Greetings, reward.Index, -1);
      UIValue::Instance()->SetValue<EParamType::GachaGreetings>(isPull);
      UIValue::Instance()->SetValue<EParamType::GachaRewardIndex>(static_cast<int32_t>(i));
      const ShownOver greeting("GachaGreetingsPopup");
      const float stays = voice && voice->clip ? voice->clip->length() + 1 : 5;
      for (checkLookTime_ = 0; greeting.Get() && checkLookTime_ < stays; checkLookTime_ += time::delta())
        co_await nextFrame();
      SoundManager::Instance()->StopVoice();
    }
  }
  SoundManager::Instance()->PlayUISnd(kSeenSound);
  if (!isPull) co_return;
  for (const auto& reward : rewards) reward->bNew = false;
  LobbyUIManager::Instance()->InitComponent(kResult);
  LobbyUIManager::Instance()->Renewal(kResult);
}
