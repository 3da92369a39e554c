#include "battle/hud/floating_numbers.h"

#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"
#include "engine/math/random.h"
#include "engine/render/camera.h"

REGISTER_CLASS(UIDamageText)
REGISTER_CLASS(UIRecoveryText)
REGISTER_CLASS(UIScoreText)

// --- What both do

// So that quick ones don't cover each other.
static Vec2 somewhere() {
  constexpr float kStep = 3.6f;  // units of the interface
  return Vec2{static_cast<float>(random::below(-10, 10)), static_cast<float>(random::below(-17, 0))} * kStep;
}

static void begin(Label* label, const std::string& text) {
  label->setText(text);
  label->setAlpha(1);
  GameSupport::TweenerPlay(label->object());
}

static void follow(const FloatingText& text, const Vec2& offset) {
  const auto* unit = dynamic_cast<const Unit*>(text.Parent.get());
  const Camera* camera = Camera::main();
  if (!unit || !camera) return;
  Vec3 place = unit->object()->worldPosition();
  if (const SceneObject* bone = unit->GetBone("hpbar"))
    place = bone->worldPosition();
  else if (unit->MainCollider)
    place.y += unit->MainCollider->height() * 0.8f;
  SceneObject* object = text.object();
  object->setWorldPosition(Utility::GetUIPosFrom3DPos(camera, object->layer(), place));
  object->setPosition(object->position() + Vec3{offset.x, offset.y, 0});
}

// --- Damage

void UIDamageText::onCreated() {
  for (Label* label : {normalDamage.get(), criticalDamage.get(), charDamage.get()}) setActive(label, false);
}

void UIDamageText::ShowDamage(BattleUnit* parent, bool isPlayer, bool critical, int32_t damage) {
  if (damage == 0 || !object()->active()) return;
  HideDamage();
  shown_ = critical ? criticalDamage : isPlayer ? charDamage : normalDamage;
  if (!shown_) return;
  Parent = parent;
  IsHide = false;
  offset_ = somewhere();
  begin(shown_, format("{0:#,##0}", damage));
  callLater(&UIDamageText::HideDamage, durationTime_);
}

void UIDamageText::HideDamage() {
  cancelLater(&UIDamageText::HideDamage);
  setActive(shown_, false);
  Parent = nullptr;
  IsHide = true;
}

void UIDamageText::onLateFrame() { follow(*this, offset_); }

// --- Recovery

void UIRecoveryText::onCreated() { setActive(lbChar, false); }

void UIRecoveryText::ShowRecovery(BattleUnit* parent, bool, int32_t recovery) {
  if (recovery == 0 || !lbChar || !object()->active()) return;
  Hide();
  Parent = parent;
  IsHide = false;
  offset_ = somewhere();
  begin(lbChar, format("+{0:#,##0}", recovery));
  callLater(&UIRecoveryText::Hide, durationTime_);
}

void UIRecoveryText::Hide() {
  cancelLater(&UIRecoveryText::Hide);
  setActive(lbChar, false);
  Parent = nullptr;
  IsHide = true;
}

void UIRecoveryText::onLateFrame() { follow(*this, offset_); }

// --- Points

void UIScoreText::ShowScore(int32_t score, int32_t combo, const Vec3& pos) {
  constexpr int32_t kInARow = 2006;
  if (score == 0 || !kScoreLb || !kComboLb) return;
  Hide();
  object()->setPosition(pos);
  IsHide = false;
  begin(kScoreLb, format("+{0}", score));
  begin(kComboLb, FLocalizeString::Instance()->GetText(kInARow, combo));
  callLater(&UIScoreText::Hide, kDuration);
}

void UIScoreText::Hide() {
  cancelLater(&UIScoreText::Hide);
  setActive(kScoreLb, false);
  setActive(kComboLb, false);
  IsHide = true;
}
