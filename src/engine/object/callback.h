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

namespace detail {

// What a callback calls. Only `invoke` knows the signature, so that the rest is compiled once for all of
// them.
struct CallbackBody {
  using Shared = std::shared_ptr<const CallbackBody>;

  Ref<Object> owner;
  bool isOwned = false;  // it ends with its owner
  OperationKey key{};
  void (*invoke)() = nullptr;  // in truth R (*)(const CallbackBody&, A...)

  virtual ~CallbackBody();
  virtual bool equals(const CallbackBody& other) const;  // of the same class
  virtual Shared copiedWith(const Shared& self, const TreeCopy& copy) const;
  void setOwner(Object* object);
};

struct OperationBody : CallbackBody {
  void* target = nullptr;  // the owner, or whatever else `invoke` takes it for
  bool equals(const CallbackBody& other) const override;
  Shared copiedWith(const Shared& self, const TreeCopy& copy) const override;

 protected:
  void follow(const TreeCopy& copy);  // to the copy of the owner
};

template <class... Bound>
struct BoundOperationBody final : OperationBody {
  std::tuple<Bound...> bound;
  explicit BoundOperationBody(Bound... values) : bound(std::move(values)...) {}
  bool equals(const CallbackBody& other) const override {
    return OperationBody::equals(other) && bound == static_cast<const BoundOperationBody&>(other).bound;
  }
  Shared copiedWith(const Shared& self, const TreeCopy& copy) const override {
    if (!isOwned) return self;
    auto body = std::make_shared<BoundOperationBody>(*this);
    body->follow(copy);
    copyValue(bound, body->bound, copy);
    return body;
  }
};

template <class... Bound>
using BodyFor = std::conditional_t<sizeof...(Bound) == 0, OperationBody, BoundOperationBody<Bound...>>;

template <class F>
struct FunctionBody final : CallbackBody {
  mutable F function;
  explicit FunctionBody(F f) : function(std::move(f)) {}
};

struct PlainBody final : CallbackBody {
  Shared plain;  // of a Callback<void()>
  explicit PlainBody(const Shared& body);
  bool equals(const CallbackBody& other) const override;
  Shared copiedWith(const Shared& self, const TreeCopy& copy) const override;
};

class CallbackBase {
 public:
  CallbackBase();
  CallbackBase(const CallbackBase&);
  CallbackBase(CallbackBase&&) noexcept;
  CallbackBase& operator=(const CallbackBase&);
  CallbackBase& operator=(CallbackBase&&) noexcept;
  ~CallbackBase();

  explicit operator bool() const { return body_ && (!body_->isOwned || body_->owner); }
  Object* owner() const;
  OperationKey key() const;

 protected:
  bool equals(const CallbackBase& other) const;
  CallbackBody::Shared copiedBody(const TreeCopy& copy) const;
  static const CallbackBody::Shared& bodyOf(const CallbackBase& callback) { return callback.body_; }

  CallbackBody::Shared body_;
};

}  // namespace detail

template <class Signature>
class Callback;

template <class R, class... A>
class Callback<R(A...)> : public detail::CallbackBase {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  // An owner that is no Object counts as living for ever.
  template <class T, class C, class... P, class... Bound>
  Callback(T* owner, R (C::*operation)(P...), Bound... bound) {
    // Objects are called as Object, so that their many classes cost no code of their own here.
    using Target = std::conditional_t<std::is_base_of_v<Object, C>, Object, C>;
    using Member = R (Target::*)(P...);
    auto body = std::make_shared<detail::BodyFor<Bound...>>(std::move(bound)...);
    Target* target = static_cast<C*>(owner);
    if constexpr (std::is_same_v<Target, Object>) body->setOwner(target);
    body->target = target;
    body->key = operationKey(static_cast<Member>(operation));
    take(std::move(body), &callOperation<Target, Member, Bound...>);
  }
  template <class F>
  requires(std::is_invocable_r_v<R, F&, A...> && !std::is_member_pointer_v<F>)
      Callback(Object* owner, F function) {
    auto body = std::make_shared<detail::FunctionBody<F>>(std::move(function));
    body->setOwner(owner);
    take(std::move(body), &callFunction<F>);
  }
  template <class F>
  requires std::is_convertible_v<F, R (*)(A...)> Callback(F function) {
    auto body = std::make_shared<detail::OperationBody>();
    body->target = reinterpret_cast<void*>(static_cast<R (*)(A...)>(function));
    take(std::move(body), &callPlainFunction);
  }

  // An operation without arguments may answer an event that has some.
  template <class S>
  requires(std::is_same_v<S, void()>&& std::is_void_v<R> && sizeof...(A) > 0)
      Callback(const Callback<S>& plain) {
    if (plain) take(std::make_shared<detail::PlainBody>(bodyOf(plain)), &callPlain);
  }

  // For a function whose captures outlive every call, as a test's locals do.
  template <class F>
  static Callback unowned(F function) {
    Callback c;
    c.take(std::make_shared<detail::FunctionBody<F>>(std::move(function)), &callFunction<F>);
    return c;
  }

  R operator()(A... args) const {
    if (!*this) return R();
    const CallbackBase kept = *this;  // the call may overwrite this callback
    const detail::CallbackBody& body = *bodyOf(kept);
    return reinterpret_cast<Invoke>(body.invoke)(body, std::forward<A>(args)...);
  }

  friend bool operator==(const Callback& a, const Callback& b) { return a.equals(b); }

  // The same callback for the copy of its owner, when the owner is copied too; a plain function that hangs on
  // a copied owner still holds the original and is left out.
  Callback copiedWith(const TreeCopy& copy) const {
    Callback c;
    c.body_ = copiedBody(copy);
    return c;
  }

 private:
  using Invoke = R (*)(const detail::CallbackBody&, A...);

  void take(std::shared_ptr<detail::CallbackBody> body, Invoke invoke) {
    body->invoke = reinterpret_cast<void (*)()>(invoke);
    body_ = std::move(body);
  }

  template <class Target, class Member, class... Bound>
  static R callOperation(const detail::CallbackBody& body, A... args) {
    const auto& known = static_cast<const detail::BodyFor<Bound...>&>(body);
    auto* target = static_cast<Target*>(known.target);
    Member operation;
    std::memcpy(&operation, &known.key, sizeof operation);
    if constexpr (sizeof...(Bound) == 0)
      return (target->*operation)(std::forward<A>(args)...);
    else
      return std::apply(
          [&](const Bound&... bound) { return (target->*operation)(std::forward<A>(args)..., bound...); },
          known.bound);
  }
  template <class F>
  static R callFunction(const detail::CallbackBody& body, A... args) {
    return static_cast<const detail::FunctionBody<F>&>(body).function(std::forward<A>(args)...);
  }
  static R callPlainFunction(const detail::CallbackBody& body, A... args) {
    const void* function = static_cast<const detail::OperationBody&>(body).target;
    return reinterpret_cast<R (*)(A...)>(const_cast<void*>(function))(std::forward<A>(args)...);
  }
  static R callPlain(const detail::CallbackBody& body, A...) {
    const detail::CallbackBody& plain = *static_cast<const detail::PlainBody&>(body).plain;
    reinterpret_cast<void (*)(const detail::CallbackBody&)>(plain.invoke)(plain);
  }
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
