#pragma once
// Look: a way to draw surfaces, with the values that it takes. Material: a look with values of its own.
//
// Values are known by name, such as "_Color"; a material has just those of its look. Setting one that it
// lacks does nothing, reading it gives white, 0 or null, and has() tells.
//
// Content of a look and of a material; a texture's name without "bundle:" is that of the same bundle:
//   {"draw": "figure", "queue": 2000, "values": {"_Color": "#FFFFFF", "_Outline": 1, "_MainTex": null}}
//   {"look": "Figure", "values": {"_RimColor": "#FFB054"}}
//
// The materials of a template are shared; a renderer draws with copies of its own, see renderer.h.

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/render/texture.h"
#include "engine/text/json.h"

namespace engine {

class ContentSource;
struct ContentError;

using MaterialValue = std::variant<float, Color, Ref<Texture>>;

struct NamedValue {
  std::string name;
  MaterialValue value;
  friend bool operator==(const NamedValue&, const NamedValue&) = default;
};

class Look final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "look";
  static std::unique_ptr<Asset> open(const AssetData& data);
  static std::unique_ptr<Look> parse(const Json& json, ContentSource* source,
                                     std::vector<ContentError>& errors);

  std::string program;   // one of those in render/shaders/
  int32_t queue = 2000;  // lower ones first; from 2500 on see-through: by queue, then from far to near
  std::vector<NamedValue> values;
};

class Material final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "material";
  static std::unique_ptr<Asset> open(const AssetData& data);
  static std::unique_ptr<Material> parse(const Json& json, ContentSource* source,
                                         std::vector<ContentError>& errors);
  static Material* make(Look* look);               // these two are ended by their maker
  static Material* copyOf(const Material& other);  // with the queue
  void takeFrom(const Material& other);            // look, values and queue; the name and identity stay
  bool looksLike(const Material& other) const;

  Look* look() const { return look_; }
  // Values of the same name stay, also when only a later look knows them again; so does a queue of its own.
  void setLook(Look* look);
  int32_t queue = 2000;

  bool has(std::string_view value) const;
  float number(std::string_view value) const;
  Color color(std::string_view value) const;
  Texture* texture(std::string_view value) const;
  void setNumber(std::string_view value, float number);
  void setColor(std::string_view value, const Color& color);
  void setTexture(std::string_view value, Texture* texture);

  const MaterialValue* find(std::string_view value) const;  // null when the look lacks it

 private:
  void set(std::string_view value, MaterialValue to);

  Ref<Look> look_;
  std::vector<NamedValue> own_;  // what was set on it
};

}  // namespace engine
