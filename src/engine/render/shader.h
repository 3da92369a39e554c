#pragma once
// Shader: a program of the graphics card, from render/shaders/NAME.glsl.
//
// A file holds both halves of its program: the vertex shader is what VERTEX surrounds. `varying` is what goes
// from one to the other. common.glsl stands in front of each, and #include "toon.glsl" takes in another file.
// They keep to what OpenGL 3.3 and OpenGL ES 3 share.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Material;

class Shader {
 public:
  static constexpr uint32_t kPictureBlock = 0, kModelsBlock = 1;  // where common.glsl's blocks are bound
  static constexpr int32_t kShadowUnit = 7;                       // where the shadow map is

  // Built when it is first asked for. Null when there is none of that name, or the driver refuses it.
  static const Shader* find(std::string_view name);

  void use() const;
  // Each uniform whose name begins with "_" takes the material's value of that name. A uniform has_X tells
  // whether the material has the value _X, for a texture whether there is one.
  void take(const Material& material) const;
  int32_t place(const char* uniform) const;  // -1 for one that it lacks

  // Uniforms that the painter of models sets; -1 for those that this program lacks.
  struct {
    int32_t starts = -1, lampCount = -1, lamps = -1, lampColors = -1, shadowed = -1;
  } places;

 private:
  struct Value {
    std::string name;
    int32_t place = -1;
    int32_t has = -1;
    uint32_t type = 0;
    int32_t unit = 0;  // of a texture
  };
  void build(std::string_view name);

  uint32_t program_ = 0;
  std::vector<Value> values_;
};

namespace shaderTexts {
struct Text {
  const char* name = nullptr;
  const char* text = nullptr;
};
extern const Text kAll[];  // the last one has no name
}  // namespace shaderTexts

}  // namespace engine
