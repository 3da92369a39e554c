#pragma once
// Numbers of materials by name, such as the face that a model shows or how bright lamps are, for all
// renderers on and below an object.

#include <string>
#include <string_view>
#include <vector>

#include "engine/model/material.h"

namespace engine {

class SceneObject;

float materialNumber(const SceneObject& object, std::string_view name);  // the first one's; 0 without any
void setMaterialNumber(const SceneObject& object, std::string_view name, float number);

// Numbers that are set over and over for a while, and get their old values back when that ends.
class BorrowedNumbers {
 public:
  void set(const SceneObject& object, std::string_view name, float number);
  void settle();  // gives back those that weren't set since it was called last

 private:
  struct Number {
    Ref<Material> material;
    std::string name;
    float before;
    bool isSet;
  };
  std::vector<Number> all_;
};

}  // namespace engine
