#pragma once
// The bases of everything that exists once.
//
//   class GameInfo : public FMonoSingleton<GameInfo> { CLASS(GameInfo, FMonoSingleton<GameInfo>) ... };
//   account().GetCharData(uid)
//
// A MonoSingleton is a component. Instance() gives the one that lives in a scene, else makes it on a new
// object named after its class. It ends with its scene unless it called DontDestroyOnLoad(). While the
// program quits or a scene is torn down none is made: code that runs then must expect null. A class that may
// rightly be absent, such as the lobby's 3D scene during a battle, says so with kMadeOnDemand = false; it is
// only found.
//
// An FSingleton is a plain object, made on first use and dropped by Release(). What its beginning needs of
// others that may ask for it in turn belongs in onInstance(), not in its constructor.

#include <memory>

#include "core/prelude.h"

template <class T>
class MonoSingleton : public Component {
 public:
  static constexpr bool kMadeOnDemand = true;

  static T* Instance() {
    if (T* known = s_instance) return known;
    s_instance = scenes::findOfType<T>();
    if (!s_instance && T::kMadeOnDemand && !Lifecycle::isQuitting() && !Lifecycle::isTearingDown()) {
      const std::string_view name = T::staticClass().name;
      SceneObject* host = scenes::find(name);
      if (!host) host = create(name);
      T* made = host->add<T>();  // its creation hook may ask for it: it is found by then
      s_instance = made;
    }
    return s_instance;
  }

  virtual void DontDestroyOnLoad() {
    SceneObject* top = object();
    while (top->parent()) top = top->parent();
    scenes::keepAcrossScenes(top);
  }

  void onQuit() override { s_instance = nullptr; }

 private:
  static inline Ref<T> s_instance;
};

template <class T>
using FMonoSingleton = MonoSingleton<T>;

template <class T>
class FSingleton {
 public:
  static T* Instance() {
    if (!s_instance) {
      s_instance = std::make_unique<T>();
      static_cast<FSingleton*>(s_instance.get())->onInstance();
    }
    return s_instance.get();
  }
  static void Release() { s_instance.reset(); }

  virtual ~FSingleton() = default;

 protected:
  virtual void onInstance() {}  // once, when Instance() already gives it

 private:
  static inline std::unique_ptr<T> s_instance;
};

template <class T>
using Singleton = FSingleton<T>;

// A value that can be kept from changing.
template <class T>
struct sLockableVariable {
  bool IsLock = false;
  T Value{};
  void Set(T value) {
    if (!IsLock) Value = std::move(value);
  }
  void Lock() { IsLock = true; }
  void Unlock() { IsLock = false; }
};
