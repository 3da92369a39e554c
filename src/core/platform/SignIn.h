#pragma once
// SignIn: the outside services that know the player by an id of their own, to which an account can be linked.
// Without their kits every sign-in fails.

#include <optional>
#include <string>

#include "core/enums/account.h"
#include "core/platform/Service.h"
#include "core/prelude.h"

class SignIn : public Service<SignIn> {
 public:
  // The player's id there, or none when the sign-in failed. A step that led nowhere doesn't answer at all.
  using Answer = Callback<void(const std::optional<std::string>& linkId)>;

  virtual void Prepare() {}  // whenever a screen that offers these services is made
  virtual void Ask(eAccountType /*service*/, const Answer& answered) { answered(std::nullopt); }
};
