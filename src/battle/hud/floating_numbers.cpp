/*
 * Shows numbers for damage, recovery and points, and hides each after its duration. Damage and
 * recovery texts share one list of taken places, so that numbers over the same unit spread out,
 * and they follow that unit in every late frame. Showing first hides what the text showed before,
 * which frees its place and cancels its timer. Points stand where the caller puts them and take no
 * place.
 */
#include "battle/hud/floating_numbers.h"

#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"
#include "engine/render/camera.h"

REGISTER_CLASS(UIDamageText)
REGISTER_CLASS(UIRecoveryText)
REGISTER_CLASS(UIScoreText)

// --- What both do

// Where they stand over a unit, so that quick ones don't cover each other. They rise, so the next one finds
// room below.
constexpr Vec2 kPlaces[] = {{0, 0}, {-64, -14}, {64, -14}, {-34, -46}, {34, -46}};  // units of the interface

// Both pointers are just compared, not followed, so an entry needs nothing from the unit it names.
struct Taken {
  const FloatingText* text;
  const BattleUnit* over;
  size_t place;
};
// In the order of taking, oldest first; takePlace relies on that.
static std::vector<Taken> taken;

static void leavePlace(const FloatingText& text) {
  std::erase_if(taken, [&](const Taken& one) { return one.text == &text; });
}

// A free one, else the one that was taken first.
static Vec2 takePlace(const FloatingText& text, const BattleUnit* over) {
  // A text holds at most one place.
  leavePlace(text);
  // For each place, 1 + the index of its latest entry over this unit; 0 means free.
  std::array<size_t, std::size(kPlaces)> since{};
  for (size_t i = 0; i < taken.size(); ++i)
    if (taken[i].over == over) since[taken[i].place] = i + 1;
  // The first smallest wins. With places 0, 1 and 2 taken in turn, since is {1, 2, 3, 0, 0} and
  // place 3 is next. With all five taken in turn it is {1, 2, 3, 4, 5}, and place 0 is shared.
  const auto place = static_cast<size_t>(std::min_element(since.begin(), since.end()) - since.begin());
  taken.push_back({&text, over, place});
  return kPlaces[place];
}

static void begin(Label* label, const std::string& text) {
  label->setText(text);
  label->setAlpha(1);
  GameSupport::TweenerPlay(label->object());
}

static void follow(const FloatingText& text, const Vec2& offset) {
  constexpr float kHighest = 200;  // above are a boss's name and life
  const auto* unit = dynamic_cast<const Unit*>(text.Parent.get());
  const Camera* camera = Camera::main();
  // A hidden text has no Parent and is left where it is.
  if (!unit || !camera) return;
  Vec3 place = unit->object()->worldPosition();
  if (const SceneObject* bone = unit->GetBone("hpbar"))
    place = bone->worldPosition();
  else if (unit->MainCollider)
    place.y += unit->MainCollider->height() * 0.8f;
  SceneObject* object = text.object();
  object->setWorldPosition(Utility::GetUIPosFrom3DPos(camera, object->layer(), place));
  const Vec3 at = object->position();
  // The limit comes before the offset, so numbers at the top still keep apart: a height of 260
  // becomes 200, and the fourth place makes it 154.
  object->setPosition({at.x + offset.x, std::min(at.y, kHighest) + offset.y, at.z});
}

// --- Damage

void UIDamageText::onCreated() {
  for (Label* label : {normalDamage.get(), criticalDamage.get(), charDamage.get()}) setActive(label, false);
}

void UIDamageText::ShowDamage(BattleUnit* parent, bool isPlayer, bool critical, int32_t damage) {
  if (damage == 0 || !object()->active()) return;
  // Must come before shown_ changes, or the label of the last number would stay visible.
  HideDamage();
  // A critical hit goes before the side: the player's own unit gets the critical label too.
  shown_ = critical ? criticalDamage : isPlayer ? charDamage : normalDamage;
  if (!shown_) return;
  Parent = parent;
  IsHide = false;
  offset_ = takePlace(*this, parent);
  begin(shown_, fillIn("{0:#,##0}", damage));
  callLater(&UIDamageText::HideDamage, durationTime_);
}

void UIDamageText::HideDamage() {
  // A timer left from an earlier number would hide the next one too soon.
  cancelLater(&UIDamageText::HideDamage);
  setActive(shown_, false);
  leavePlace(*this);
  Parent = nullptr;
  IsHide = true;
}

void UIDamageText::onLateFrame() { follow(*this, offset_); }

// --- Recovery

void UIRecoveryText::onCreated() { setActive(lbChar, false); }

void UIRecoveryText::ShowRecovery(BattleUnit* parent, bool, int32_t recovery) {
  if (recovery == 0 || !lbChar || !object()->active()) return;
  // Frees the old place and timer before the text is used again.
  Hide();
  Parent = parent;
  IsHide = false;
  offset_ = takePlace(*this, parent);
  begin(lbChar, fillIn("+{0:#,##0}", recovery));
  callLater(&UIRecoveryText::Hide, durationTime_);
}

void UIRecoveryText::Hide() {
  cancelLater(&UIRecoveryText::Hide);
  setActive(lbChar, false);
  leavePlace(*this);
  Parent = nullptr;
  IsHide = true;
}

void UIRecoveryText::onLateFrame() { follow(*this, offset_); }

// --- Points

void UIScoreText::ShowScore(int32_t score, int32_t combo, const Vec3& pos) {
  constexpr int32_t kInARow = 2006;
  if (score == 0 || !kScoreLb || !kComboLb) return;
  // Stops the timer of the previous hit, so this one gets its full duration.
  Hide();
  object()->setPosition(pos);
  IsHide = false;
  begin(kScoreLb, fillIn("+{0}", score));
  begin(kComboLb, TextOf(kInARow, combo));
  callLater(&UIScoreText::Hide, kDuration);
}

void UIScoreText::Hide() {
  cancelLater(&UIScoreText::Hide);
  setActive(kScoreLb, false);
  setActive(kComboLb, false);
  IsHide = true;
}
