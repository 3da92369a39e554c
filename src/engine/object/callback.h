#pragma once
// Callback: an operation to call later, on an owner that may be gone by then.
//
//   Callback<void(int)> changed(this, &OptionsPopup::OnChange);  // equal to every other such pair
//   Callback<void()> clicked(this, &TopPanel::OnClickTab, 2);    // 2 comes behind the event's arguments
//   Callback<void()> answered(this, [this] { ... });             // equal only to its own copies
//
// Once its owner is destroyed, or when it was never set, it reads as false and calling it does nothing and
// answers a zero value. A callback may replace or clear the very field it was called from.
//
// Event: a list of callbacks. Adding an equal one again changes nothing.

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <tuple>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/object/ref.h"

namespace engine {

class TreeCopy;
template <class T>
void copyValue(const T& from, T& to, const TreeCopy& copy);

// Tells one member function from another.
using OperationKey = std::array<std::byte, 2 * sizeof(void*)>;
template <class M>
OperationKey operationKey(M operation) {
  static_assert(sizeof(M) == sizeof(OperationKey));
  OperationKey key;
  std::memcpy(key.data(), &operation, sizeof key);
  return key;
}

template <class Signature>
class Callback;

template <class R, class... A>
class Callback<R(A...)> {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  // An owner that is no Object counts as living for ever.
  template <class T, class C, class... P, class... Bound>
  Callback(T* owner, R (C::*operation)(P...), Bound... bound)
      : body_(std::make_shared<Operation<C, R (C::*)(P...), Bound...>>(static_cast<C*>(owner), operation,
                                                                       std::move(bound)...)) {}
  template <class F>
  requires(std::is_invocable_r_v<R, F&, A...> && !std::is_member_pointer_v<F>)
      Callback(Object* owner, F function)
      : body_(std::make_shared<Function<F>>(owner, true, std::move(function))) {}
  template <class F>
  requires std::is_convertible_v<F, R (*)(A...)> Callback(F function)
      : body_(std::make_shared<Function<R (*)(A...)>>(nullptr, false, function)) {}

  // An operation without arguments may answer an event that has some.
  template <class S>
  requires(std::is_same_v<S, void()>&& std::is_void_v<R> && sizeof...(A) > 0)
      Callback(const Callback<S>& plain)
      : body_(plain ? std::make_shared<Plain<Callback<S>>>(plain) : nullptr) {}

  // For a function whose captures outlive every call, as a test's locals do.
  template <class F>
  static Callback unowned(F function) {
    Callback c;
    c.body_ = std::make_shared<Function<F>>(nullptr, false, std::move(function));
    return c;
  }

  explicit operator bool() const { return body_ && (!body_->owned || body_->owner); }

  R operator()(A... args) const {
    if (!*this) return R();
    const std::shared_ptr<const Body> body = body_;  // the call may overwrite this callback
    return body->call(std::forward<A>(args)...);
  }

  Object* owner() const { return body_ ? body_->owner.get() : nullptr; }
  OperationKey key() const { return body_ ? body_->key : OperationKey{}; }

  friend bool operator==(const Callback& a, const Callback& b) {
    if (!a || !b) return !a && !b;
    return a.body_ == b.body_ || (typeid(*a.body_) == typeid(*b.body_) && a.body_->equals(*b.body_));
  }

  // The same callback for the copy of its owner, when the owner is copied too; a plain function that hangs on
  // a copied owner still holds the original and is left out.
  Callback copiedWith(const TreeCopy& copy) const {
    Callback c;
    if (*this) c.body_ = body_->copiedWith(body_, copy);
    return c;
  }

 private:
  struct Body {
    Ref<Object> owner;
    bool owned = false;
    OperationKey key{};
    Body(Object* o, bool isOwned) : owner(o), owned(isOwned) {}
    virtual ~Body() = default;
    virtual R call(A... args) const = 0;
    virtual bool equals(const Body& other) const = 0;
    virtual std::shared_ptr<const Body> copiedWith(const std::shared_ptr<const Body>& self,
                                                   const TreeCopy& copy) const = 0;
  };

  template <class C, class M, class... Bound>
  struct Operation final : Body {
    C* target;
    M operation;
    std::tuple<Bound...> bound;

    Operation(C* t, M m, Bound... b)
        : Body(asObject(t), std::is_base_of_v<Object, C>), target(t), operation(m), bound(std::move(b)...) {
      this->key = operationKey(m);
    }
    static Object* asObject(C* target) {
      if constexpr (std::is_base_of_v<Object, C>)
        return target;
      else
        return nullptr;
    }
    R call(A... args) const override {
      return callWith(std::index_sequence_for<Bound...>(), std::forward<A>(args)...);
    }
    template <size_t... I>
    R callWith(std::index_sequence<I...>, A... args) const {
      return (target->*operation)(std::forward<A>(args)..., std::get<I>(bound)...);
    }
    bool equals(const Body& other) const override {
      const auto& o = static_cast<const Operation&>(other);
      return target == o.target && operation == o.operation && bound == o.bound;
    }
    std::shared_ptr<const Body> copiedWith(const std::shared_ptr<const Body>& self,
                                           const TreeCopy& copy) const override {
      if constexpr (std::is_base_of_v<Object, C>) {
        Ref<C> newTarget;
        copyValue(Ref<C>(target), newTarget, copy);
        auto body = std::make_shared<Operation>(*this);
        body->target = newTarget;
        body->owner = newTarget.get();
        copyValue(bound, body->bound, copy);
        return body;
      } else {
        return self;
      }
    }
  };

  template <class F>
  struct Function final : Body {
    mutable F function;
    Function(Object* owner, bool isOwned, F f) : Body(owner, isOwned), function(std::move(f)) {}
    R call(A... args) const override { return function(std::forward<A>(args)...); }
    bool equals(const Body& other) const override {
      if constexpr (std::is_pointer_v<F>)
        return function == static_cast<const Function&>(other).function;
      else
        return false;
    }
    std::shared_ptr<const Body> copiedWith(const std::shared_ptr<const Body>& self,
                                           const TreeCopy& copy) const override {
      Ref<Object> newOwner;
      copyValue(this->owner, newOwner, copy);
      return newOwner.get() == this->owner.get() ? self : nullptr;
    }
  };

  template <class P>
  struct Plain final : Body {
    P plain;
    explicit Plain(P p) : Body(p.owner(), p.owner() != nullptr), plain(std::move(p)) {
      this->key = plain.key();
    }
    R call(A...) const override { plain(); }
    bool equals(const Body& other) const override { return plain == static_cast<const Plain&>(other).plain; }
    std::shared_ptr<const Body> copiedWith(const std::shared_ptr<const Body>&,
                                           const TreeCopy& copy) const override {
      const P copied = plain.copiedWith(copy);
      return copied ? std::make_shared<Plain>(copied) : nullptr;
    }
  };

  std::shared_ptr<const Body> body_;
};

template <class... A>
class Event {
 public:
  using Handler = Callback<void(A...)>;

  void add(Handler handler) {
    std::erase_if(handlers_, [](const Handler& h) { return !h; });
    if (handler && std::find(handlers_.begin(), handlers_.end(), handler) == handlers_.end())
      handlers_.push_back(std::move(handler));
  }
  template <class T, class... M>
  void add(T* owner, M... operation) {
    add(Handler(owner, operation...));
  }
  void remove(const Handler& handler) { std::erase(handlers_, handler); }
  void set(Handler handler) {  // in place of all others
    handlers_.clear();
    add(std::move(handler));
  }
  void clear() { handlers_.clear(); }
  bool empty() const {
    return std::none_of(handlers_.begin(), handlers_.end(), [](auto& h) { return bool(h); });
  }
  const std::vector<Handler>& handlers() const { return handlers_; }

  // Calls those that stand in the list now; what they add or remove counts from the next time on.
  void operator()(A... args) const {
    const std::vector<Handler> handlers = handlers_;
    for (const Handler& handler : handlers) handler(args...);
  }

 private:
  std::vector<Handler> handlers_;
};

}  // namespace engine
