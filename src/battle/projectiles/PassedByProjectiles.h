#pragma once
// PassedByProjectiles: beside Component, a second base of those that shots fly through with all that is on
// their object, such as traps and switches of the scenery.

class PassedByProjectiles {
 protected:
  ~PassedByProjectiles() = default;
};
