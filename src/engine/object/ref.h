#pragma once
// Ref<T> remembers an object, a component or an asset without owning it.
//
// It reads as none from the moment its object is destroyed, for every holder, and never dangles. Plain
// pointers are for arguments and locals that no hook can outlive; whatever is kept is a Ref.

#include <compare>
#include <cstdint>
#include <functional>
#include <type_traits>

namespace engine {

class Object;

// Names one life: a slot of the table of living objects and how often that slot was used before.
struct LiveId {
  uint32_t slot = 0;
  uint32_t generation = 0;
  friend auto operator<=>(const LiveId&, const LiveId&) = default;
};

namespace detail {
// Current generation of each slot; slot 0 is never alive. Main thread only, like every object.
extern const uint32_t* liveGenerations;
inline bool isLive(LiveId id) { return id.slot != 0 && liveGenerations[id.slot] == id.generation; }
}  // namespace detail

// Base of everything that a Ref can remember.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  LiveId liveId() const { return liveId_; }
  bool isAlive() const { return detail::isLive(liveId_); }

 protected:
  // From here on every Ref to this object reads as none; the memory may live on until nothing uses it.
  void retire();

 private:
  LiveId liveId_;

  friend class TreeCopy;
  Object* twin_ = nullptr;  // what stands for this object in the copy that is being made, else null
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object_(object) {
    if (object) id_ = static_cast<const Object*>(object)->liveId();
  }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : Ref(other.get()) {}

  // The object, or null when there is none or it was destroyed.
  T* get() const { return detail::isLive(id_) ? object_ : nullptr; }
  operator T*() const { return get(); }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }

  // Identity survives destruction: two Refs to the same former object stay equal here, while == compares
  // what they read as now.
  LiveId id() const { return id_; }

 private:
  T* object_ = nullptr;
  LiveId id_;
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const {
    return std::hash<uint64_t>{}(uint64_t{ref.id().slot} << 32 | ref.id().generation);
  }
};
