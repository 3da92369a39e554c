#pragma once
// Component: a piece of behaviour on a scene object. Game classes derive from it and override the hooks they
// need, calling the base's where the base has one.
//
// The life of a component, each hook inside the call that causes it:
//   onCreated       once, when it is made or added, on inactive objects too, after its whole tree exists
//   onFirstShown    once, just before the first onShown
//   onShown         whenever it comes to be active in the scene and enabled; parents first
//   onStarted       once, before its first step or frame
//   onHidden        the counterpart of onShown; children first
//   onDestroyed     once; the rest of its tree can still be read
// A hook may hide or destroy its own object, its siblings or its parent.

#include <string_view>

#include "engine/object/class_info.h"
#include "engine/object/ref.h"
#include "engine/object/routine.h"

namespace engine {

class Collider;
class SceneObject;
struct Contact;

class Component : public Object {
 public:
  using Self = Component;
  using Super = void;
  static const ClassInfo& staticClass();
  virtual const ClassInfo& classInfo() const { return staticClass(); }
  static constexpr LateFrame kLateFrame = LateFrame::Rest;  // a class that belongs elsewhere has its own

  // --- Its object
  SceneObject* object() const { return object_; }
  template <class T>
  T* get() const;  // of the same object
  template <class T>
  T* getInParents() const;  // from its own object upward
  template <class T>
  T* getInChildren() const;  // from its own object downward, inactive ones too

  // --- State
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  bool isShown() const { return shown_; }  // active in the scene and enabled

  // --- Routines, see routine.h. The handle is empty when the routine ended at once or the object is
  // inactive.
  RoutineHandle start(Routine routine) { return Routines::start(*this, std::move(routine), nullptr, {}); }
  // Also ends with another object or component, and doesn't begin without it.
  RoutineHandle startWith(Object* other, Routine routine) {
    return other ? Routines::start(*this, std::move(routine), other, {}) : RoutineHandle{};
  }
  // At most one routine runs in a named slot: the old one is stopped first.
  RoutineHandle restart(std::string_view slot, Routine routine) {
    stop(slot);
    return Routines::start(*this, std::move(routine), nullptr, slot);
  }
  void stop(std::string_view slot) { Routines::stop(*this, slot); }
  void stopRoutines() { Routines::stopAll(*this); }

  // --- Delayed calls of an operation without arguments: callLater(&Self::OnClose, 0.2f).
  // They survive deactivation and end with the object. The most derived override runs. Cancelling takes all
  // pending calls of that operation.
  template <class C>
  void callLater(void (C::*operation)(), float seconds) {
    delay(static_cast<void (Component::*)()>(operation), seconds, false);
  }
  template <class C>
  void callLaterUnscaled(void (C::*operation)(), float seconds) {
    delay(static_cast<void (Component::*)()>(operation), seconds, true);
  }
  template <class C>
  void cancelLater(void (C::*operation)()) {
    cancelDelayed(static_cast<void (Component::*)()>(operation));
  }

  // --- Hooks
  virtual void onCreated() {}
  virtual void onFirstShown() {}
  virtual void onShown() {}
  virtual void onStarted() {}
  virtual void onHidden() {}
  virtual void onDestroyed() {}
  virtual void onEnabled(bool /*enabled*/) {}  // the flag changed; on inactive objects too, before the others

  virtual void onEarlyFrame() {}  // before the frame's physics steps: global timers
  virtual void onPhysicsStep() {}
  virtual void onFrame() {}
  virtual void onLateFrame() {}  // after routines, delayed calls, clips and poses

  virtual void onPause(bool /*paused*/) {}  // the application goes to the background or comes back
  virtual void onFocus(bool /*focused*/) {}
  virtual void onQuit() {}
  virtual void onScreenResized() {}

  // --- What a collider of this object, or of those that its body carries, meets; see physics/collider.h.
  // A trigger on either side makes it the second kind.
  virtual void onContactBegin(const Contact& /*contact*/) {}
  virtual void onContactStay(const Contact& /*contact*/) {}  // once a physics step
  virtual void onContactEnd(const Contact& /*contact*/) {}
  virtual void onTriggerBegin(Collider& /*other*/) {}
  virtual void onTriggerStay(Collider& /*other*/) {}
  virtual void onTriggerEnd(Collider& /*other*/) {}

  // --- What a pointer does to the widget on this object, see ui/pointer.h
  virtual void onHover(bool /*over*/) {}
  virtual void onPress(bool /*pressed*/) {}
  virtual void onClick() {}
  virtual void onDragStart() {}
  virtual void onDrag(Vec2 /*delta*/) {}  // UI units
  virtual void onDragOver() {}            // a drag that began elsewhere or here comes over this object
  virtual void onDragOut() {}
  virtual void onDragEnd() {}
  virtual void onScroll(float /*steps*/) {}
  virtual void onSelect(bool /*selected*/) {}

 private:
  friend class SceneObject;
  friend class Routines;
  friend class Lifecycle;
  friend class DelayedCalls;
  friend struct detail::Task;
  void delay(void (Component::*operation)(), float seconds, bool unscaled);
  void cancelDelayed(void (Component::*operation)());

  SceneObject* object_ = nullptr;
  bool enabled_ = true;
  bool created_ = false;  // from its first hook to its last
  bool ending_ = false;   // no hook but the last ones comes any more, and no routine starts
  bool firstShown_ = false;
  bool shown_ = false;
  bool started_ = false;
  bool stepping_ = false;             // stands in the list of those with frame hooks
  uint32_t hooks_ = 0;                // those its class uses
  int32_t delayedCalls_ = 0;          // pending ones
  detail::Task* routines_ = nullptr;  // running ones
};

}  // namespace engine

#include "engine/object/scene_object.h"  // the objects that the templates above ask
