/*
 * Makes a fixed stock of damage and recovery labels under the play panel and lends them out for
 * each number shown. The labels are expected to keep IsHide and Parent up to date themselves; here
 * they are only read to choose one.
 */
#include "assets/effects/HUDResMgr.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(FloatingText)
REGISTER_CLASS(DamageText)
REGISTER_CLASS(RecoveryText)
REGISTER_CLASS(HUDResMgr)

namespace {

constexpr int32_t kTextsPerUnit = 5;

template <class Text>
std::vector<Ref<Text>> makeTexts(const std::string& name, int32_t count, SceneObject* panel) {
  std::vector<Ref<Text>> texts;
  const SceneObject* original =
      ResourceMgr::LoadFromAssetBundle<SceneObject>("ui", fillIn("UI/{0}.prefab", name));
  // A prefab that fails to load leaves the list empty, and later calls to show a number then do
  // nothing.
  for (int32_t i = 0; original && i < count; ++i) {
    SceneObject* copy = instantiate(original, panel);
    Text* text = copy ? copy->get<Text>() : nullptr;
    if (!text) continue;
    copy->name = fillIn("{0}_{1}", name, i);
    Utility::InitTransform(copy);
    texts.push_back(text);
  }
  return texts;
}

// A free one, else the one that shows over the same unit.
template <class Text>
Text* pick(const std::vector<Ref<Text>>& texts, const BattleUnit* owner) {
  for (const Ref<Text>& text : texts)
    if (text && text->IsHide) return text;
  // When every label is in use, the unit's own is overwritten; a unit without one gets null, and
  // its number is dropped.
  for (const Ref<Text>& text : texts)
    if (text && text->Parent == owner) return text;
  return nullptr;
}

}  // namespace

void HUDResMgr::LoadHUD() {
  const BattleWorld* world = BattleWorld::Current();
  SceneObject* panel = world ? world->GetPlayPanel() : nullptr;
  const auto enemies = world ? world->GetEnemyCounts() : std::nullopt;
  if (!panel || !enemies) return;
  const int32_t players = world->IsArena() ? 2 : 1;
  // With 8 monsters at once, 1 player and 2 environment objects this makes 5 * 11 = 55 labels of
  // each sort.
  const int32_t count = kTextsPerUnit * (enemies->AtOnce() + players + enemies->envObjects);
  mListDamageText_ = makeTexts<DamageText>("DamageText", count, panel);
  mListRecoveryText_ = makeTexts<RecoveryText>("RecoveryText", count, panel);
}

void HUDResMgr::ShowDamage(BattleUnit* owner, bool isPlayer, bool isCritical, int32_t damage) {
  if (DamageText* text = pick(mListDamageText_, owner)) text->ShowDamage(owner, isPlayer, isCritical, damage);
}

void HUDResMgr::ShowRecovery(BattleUnit* owner, bool isPlayer, int32_t recovery) {
  if (RecoveryText* text = pick(mListRecoveryText_, owner)) text->ShowRecovery(owner, isPlayer, recovery);
}

void HUDResMgr::HideAllDamageText(const BattleUnit* owner) {
  for (const Ref<DamageText>& text : mListDamageText_)
    if (text && text->Parent == owner) text->HideDamage();
}
