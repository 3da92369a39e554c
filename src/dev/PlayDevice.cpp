/*
 * Turns walking and holding into raw input events, in three ways: keys, pad axes and buttons, or
 * touches. Keyboard and pad look up the code that is bound at that moment, so changed bindings are
 * followed. Fingers look up the battle's controls at each call and touch where they are on the
 * screen. Make chooses the device, and callers see only PlayDevice.
 */
#include "dev/PlayDevice.h"

#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "engine/render/camera.h"

namespace {

using eKeyKind = PlayDevice::eKeyKind;

// Null as long as the app or its input is not there; callers then send nothing.
const BaseCustomInput::sKeyMapping* mappingOf(eKeyKind key) {
  BaseCustomInput* input = AppMgr::Instance() ? AppMgr::Instance()->CustomInput.get() : nullptr;
  return input ? input->GetKeyMapping(key) : nullptr;
}

class Keyboard : public PlayDevice {
 public:
  void Walk(Vec2 way) override {
    constexpr float kEighth = 0.38f;  // of a circle, and the key belongs to the direction
    // All four keys are set on each call, so a turn also lets go of the old ones. (0.71, 0.71)
    // holds Up and Right, (0.95, 0.3) only Right, and a zero vector none.
    Hold(eKeyKind::Up, way.y > kEighth);
    Hold(eKeyKind::Down, way.y < -kEighth);
    Hold(eKeyKind::Right, way.x > kEighth);
    Hold(eKeyKind::Left, way.x < -kEighth);
  }
  void Hold(eKeyKind key, bool down) override {
    const auto* mapping = mappingOf(key);
    if (!mapping) return;
    const int32_t code = mapping->GetPCKey();
    // The pointer must be moved before the press, or the click would land wherever it was.
    if (code == key::kMouse0 && down) inputSource::mouseMove({400, 300});  // no button lies there
    inputSource::key(code, down);
  }
};

class GamePad : public PlayDevice {
 public:
  void Walk(Vec2 way) override {
    inputSource::axis("GamePad L XAxis", way.x);
    inputSource::axis("GamePad L YAxis", way.y);
  }
  void Hold(eKeyKind key, bool down) override {
    // The pad walks with its axes, so Left and Right as held keys stand for other entries of the
    // mapping here.
    if (key == eKeyKind::Left) key = eKeyKind::PadLB;
    if (key == eKeyKind::Right) key = eKeyKind::PadRB;
    if (const auto* mapping = mappingOf(key)) inputSource::key(mapping->GetGamePadKey(), down);
  }
};

// One finger on the stick, others on the buttons.
class Fingers : public PlayDevice {
 public:
  void Walk(Vec2 way) override {
    constexpr float kFar = 80;  // units of the interface
    const auto* controls = Controls();
    const bool walks = way != Vec2{} && controls && controls->joystick;
    // Kept while walking only, so that the finger is lifted where it last was.
    if (walks) thumb_ = PixelOf(*controls->joystick, way * kFar);
    // A walk begins in the middle of the stick and moves out in the same call. The events are
    // Began and Moved, then Moved for each further call, then one Ended; standing still sends
    // nothing.
    if (walks && !walks_) inputSource::touch(0, PixelOf(*controls->joystick, {}), TouchPhase::Began);
    if (walks || walks_) inputSource::touch(0, thumb_, walks ? TouchPhase::Moved : TouchPhase::Ended);
    walks_ = walks;
  }
  void Hold(eKeyKind key, bool down) override {
    const Widget* button = ButtonOf(key);
    if (!button) return;
    // The key's number serves as the finger's, so press and release belong together and several
    // buttons can be held at once.
    inputSource::touch(toNumber(key), PixelOf(*button, {}), down ? TouchPhase::Began : TouchPhase::Ended);
  }

 private:
  static const BattleControls* Controls() {
    const World* world = World::Instance();
    return world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  }
  static const Widget* ButtonOf(eKeyKind key) {
    const BattleControls* controls = Controls();
    if (!controls) return nullptr;
    const auto of = [](const UIButton* button) { return button ? button->get<Widget>() : nullptr; };
    switch (key) {
      case eKeyKind::Attack: return of(controls->btnAtk);
      case eKeyKind::Dash: return of(controls->btnDash);
      case eKeyKind::USkill: return of(controls->btnUSkill);
      case eKeyKind::WeaponSkill: return of(controls->btnWpnSkill);
      case eKeyKind::SupporterSkill: return of(controls->btnSupporter);
      case eKeyKind::ChangeWeapon: return of(controls->BtnWpnChange);
      // Keys without a button of their own, such as the directions, are ignored by Hold.
      default: return nullptr;
    }
  }
  static Vec2 PixelOf(const Widget& widget, Vec2 beside) {
    // The offset is in the widget's own units and goes through its transform, so it grows with the
    // interface. The camera has to be the one of the widget's layer.
    const Camera* camera = Camera::ofLayer(widget.object()->layer());
    return camera ? camera->worldToScreen(widget.object()->toWorld() * Vec3(beside)).xy() : Vec2{};
  }

  bool walks_ = false;
  Vec2 thumb_;
};

}  // namespace

std::unique_ptr<PlayDevice> PlayDevice::Make(PlayedWith which) {
  switch (which) {
    case PlayedWith::Pad: return std::make_unique<GamePad>();
    case PlayedWith::Fingers: return std::make_unique<Fingers>();
    default: return std::make_unique<Keyboard>();
  }
}
