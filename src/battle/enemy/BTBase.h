#pragma once
// BTBase: the behaviour tree of a unit: it decides what one does whom nobody steers. Every start begins at
// its root.

#include "core/prelude.h"

class BTBase : public Component {
  CLASS(BTBase, Component)

  bool IsStop = true;
  virtual bool LoadBT(const std::string& name) { return !name.empty(); }  // "AI/name.json" of the bundle "ai"
  virtual void StartBT() { IsStop = false; }
  virtual void StopBT() { IsStop = true; }
  virtual Vec3 GetDirection() const { return {}; }  // where it means to go
};
