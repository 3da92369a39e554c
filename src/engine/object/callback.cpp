/*
 * Holds what callbacks do regardless of their signature: tell their owner, compare, and follow a
 * copied tree of objects. CallbackBase settles empty and shared bodies itself and leaves the rest
 * to the body's class.
 */
#include "engine/object/callback.h"

#include "engine/object/value.h"

namespace engine::detail {

// --- Functions

CallbackBody::~CallbackBody() = default;

void CallbackBody::setOwner(Object* object) {
  owner = object;
  isOwned = true;
}

// Functions can't be compared. Copies of one callback are still equal, since they share a body and
// CallbackBase::equals() looks at that first.
bool CallbackBody::equals(const CallbackBody&) const { return false; }

CallbackBody::Shared CallbackBody::copiedWith(const Shared& self, const TreeCopy&) const {
  return TreeCopy::of(owner.get()) == owner.get() ? self : nullptr;
}

// --- Operations

bool OperationBody::equals(const CallbackBody& other) const {
  // The cast relies on the caller having compared the types.
  return target == static_cast<const OperationBody&>(other).target && key == other.key;
}

CallbackBody::Shared OperationBody::copiedWith(const Shared& self, const TreeCopy& copy) const {
  // Without an owner there is nothing to follow, so the body is shared.
  if (!isOwned) return self;
  auto body = std::make_shared<OperationBody>(*this);
  body->follow(copy);
  return body;
}

void OperationBody::follow(const TreeCopy&) {
  owner = TreeCopy::of(owner.get());
  // Calls go to the target, not the owner, so both must change together.
  target = owner.get();
}

PlainBody::PlainBody(const Shared& body) : plain(body) {
  // With the same owner, the wrapper reads as false as soon as the wrapped callback does.
  owner = body->owner;
  isOwned = body->isOwned;
  key = body->key;
}

bool PlainBody::equals(const CallbackBody& other) const {
  const CallbackBody& otherPlain = *static_cast<const PlainBody&>(other).plain;
  return typeid(*plain) == typeid(otherPlain) && plain->equals(otherPlain);
}

CallbackBody::Shared PlainBody::copiedWith(const Shared&, const TreeCopy& copy) const {
  const Shared copied = plain->copiedWith(plain, copy);
  return copied ? std::make_shared<PlainBody>(copied) : nullptr;
}

// --- What callbacks of all signatures share

CallbackBase::CallbackBase() = default;
CallbackBase::CallbackBase(const CallbackBase&) = default;
CallbackBase::CallbackBase(CallbackBase&&) noexcept = default;
CallbackBase& CallbackBase::operator=(const CallbackBase&) = default;
CallbackBase& CallbackBase::operator=(CallbackBase&&) noexcept = default;
CallbackBase::~CallbackBase() = default;

Object* CallbackBase::owner() const { return body_ ? body_->owner.get() : nullptr; }
OperationKey CallbackBase::key() const { return body_ ? body_->key : OperationKey{}; }

bool CallbackBase::equals(const CallbackBase& other) const {
  // Two callbacks that read as false are equal, even if their bodies differ.
  if (!*this || !other) return !*this && !other;
  if (body_ == other.body_) return true;
  const CallbackBody &mine = *body_, &its = *other.body_;
  return typeid(mine) == typeid(its) && mine.equals(its);
}

CallbackBody::Shared CallbackBase::copiedBody(const TreeCopy& copy) const {
  // A callback whose owner is gone is copied as an empty one.
  return *this ? body_->copiedWith(body_, copy) : nullptr;
}

}  // namespace engine::detail
