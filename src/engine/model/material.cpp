/*
 * Reads looks and materials from JSON and answers what value a material has under a name. Both
 * kinds are opened through openWith(), which gathers the errors of parsing and tells them
 * together. A look holds the full set of names with their usual values; a material holds a
 * reference to its look and a list of what differs. Reading goes through find(), which tries the
 * material's list before the look's, and the typed setters go through set(), which uses find() to
 * turn away what the look doesn't know.
 */
#include "engine/model/material.h"

#include <algorithm>

#include "engine/asset/asset_reader.h"
#include "engine/object/content.h"
#include "engine/object/value.h"
#include "engine/text/format.h"

namespace engine {

REGISTER_ASSET(Look, Look::open)
REGISTER_ASSET(Material, Material::open)

namespace {

template <class T>
std::unique_ptr<Asset> openWith(const AssetData& data) {
  std::string error;
  const Json json = Json::parse(data.bytes, &error);
  std::vector<ContentError> errors;
  if (!error.empty()) errors.push_back({0, error});
  std::unique_ptr<T> asset = T::parse(json, data.source, errors);
  tellErrors(data, errors);
  return asset;
}

// The pointer goes into the vector, so it lasts until the vector grows or is destroyed.
NamedValue* valueIn(std::vector<NamedValue>& values, std::string_view name) {
  const auto found =
      std::find_if(values.begin(), values.end(), [&](const auto& v) { return v.name == name; });
  return found == values.end() ? nullptr : &*found;
}

// The form in the JSON decides the kind: 1 becomes a number, "#FFFFFF" a colour, null an empty
// texture and other text the name of a texture. Members called "note" are skipped.
std::vector<NamedValue> readValues(const Json& json, ContentSource* source,
                                   std::vector<ContentError>& errors) {
  std::vector<NamedValue> values;
  for (const auto& [name, value] : json.members()) {
    const std::string& text = value.string();
    Color color;
    if (name == "note") continue;
    if (value.isNumber()) {
      values.push_back({name, static_cast<float>(value.number())});
    } else if (text.starts_with('#')) {
      if (!readColor(value, color))
        errors.push_back({value.line(), fillIn("\"{0}\" is no colour such as \"#FF8800\"", text)});
      // Added even after an error, so the name stays known and keeps its kind. A texture that
      // isn't found is likewise added as an empty one.
      values.push_back({name, color});
    } else if (value.isNull()) {
      values.push_back({name, Ref<Texture>()});
    } else {
      Asset* texture = source ? source->asset(text, Texture::kAssetKind) : nullptr;
      if (!texture) errors.push_back({value.line(), fillIn("there is no texture \"{0}\"", value.text())});
      values.push_back({name, Ref<Texture>(static_cast<Texture*>(texture))});
    }
  }
  return values;
}

}  // namespace

// --- Look

std::unique_ptr<Asset> Look::open(const AssetData& data) { return openWith<Look>(data); }

std::unique_ptr<Look> Look::parse(const Json& json, ContentSource* source,
                                  std::vector<ContentError>& errors) {
  if (!json.isObject()) return nullptr;
  auto look = std::make_unique<Look>();
  look->program = json["draw"].string();
  // An error doesn't stop the reading: the look is returned all the same, with an empty program.
  if (look->program.empty()) errors.push_back({json.line(), "\"draw\" must name a program"});
  if (json.has("queue")) look->queue = json["queue"].int32();
  look->values = readValues(json["values"], source, errors);
  return look;
}

// --- Material

std::unique_ptr<Asset> Material::open(const AssetData& data) { return openWith<Material>(data); }

std::unique_ptr<Material> Material::parse(const Json& json, ContentSource* source,
                                          std::vector<ContentError>& errors) {
  if (!json.isObject()) return nullptr;
  const Json& lookName = json["look"];
  auto* look = static_cast<Look*>(source ? source->asset(lookName.string(), Look::kAssetKind) : nullptr);
  if (!look) errors.push_back({lookName.line(), fillIn("there is no look \"{0}\"", lookName.text())});

  auto material = std::make_unique<Material>();
  // Must come before the queue is read: it takes over the look's queue, which one given in the
  // material then replaces.
  material->setLook(look);
  if (json.has("queue")) material->queue = json["queue"].int32();
  material->own_ = readValues(json["values"], source, errors);
  // Without a look no name would be known, and each value would add an error to the one already
  // noted.
  if (look)
    for (const NamedValue& value : material->own_)
      if (!material->has(value.name))
        errors.push_back({json["values"][value.name].line(),
                          fillIn("{0} has no such value \"{1}\"", lookName.text(), value.name)});
  return material;
}

Material* Material::make(Look* look) {
  auto* material = new Material;
  material->owned_ = true;
  material->setLook(look);
  return material;
}

// Starts without a look, because takeFrom() assigns look and queue directly and so keeps the queue
// exactly as it was.
Material* Material::copyOf(const Material& other) {
  Material* material = make(nullptr);
  material->name = other.name;
  material->takeFrom(other);
  return material;
}

void Material::takeFrom(const Material& other) {
  look_ = other.look_;
  queue = other.queue;
  own_ = other.own_;
}

bool Material::looksLike(const Material& other) const {
  // The lists are compared in order, so the same values set in a different order count as a
  // difference. The name of the material plays no part.
  return this == &other || (look_ == other.look_ && queue == other.queue && own_ == other.own_);
}

void Material::setLook(Look* look) {
  // A queue equal to the old look's counts as not set by hand. Going from a look with 2000 to one
  // with 3000, a queue of 2000 becomes 3000, while 2450 stays. Without an old look the default of
  // Look is the measure.
  const int32_t usual = look_ ? look_->queue : Look().queue;
  if (look && queue == usual) queue = look->queue;
  look_ = look;
}

// --- Values

const MaterialValue* Material::find(std::string_view value) const {
  if (!look_) return nullptr;
  const NamedValue* usual = valueIn(look_->values, value);
  if (!usual) return nullptr;
  // An own value counts only if it is of the look's kind. One left from another look, say a number
  // where this look has a colour, is passed over but stays in the list. The pointer returned goes
  // into own_ or into the look's values, so it mustn't be kept across changes to them.
  for (const NamedValue& own : own_)
    if (own.name == value && own.value.index() == usual->value.index()) return &own.value;
  return &usual->value;
}

void Material::set(std::string_view value, MaterialValue to) {
  const MaterialValue* present = find(value);
  // The kind of a value is fixed by the look; a number for a colour is dropped without a word.
  if (!present || present->index() != to.index()) return;
  // Searches by name alone, so a leftover of another kind is overwritten and the name isn't
  // entered twice.
  if (NamedValue* own = valueIn(own_, value))
    own->value = std::move(to);
  else
    own_.push_back({std::string(value), std::move(to)});
}

template <class T>
static T valueOr(const MaterialValue* value, T otherwise) {
  // A value of another kind reads like a missing one: number() of a colour gives 0.
  const T* held = value ? std::get_if<T>(value) : nullptr;
  return held ? *held : otherwise;
}

bool Material::has(std::string_view value) const { return find(value); }
float Material::number(std::string_view value) const { return valueOr(find(value), 0.0f); }
Color Material::color(std::string_view value) const { return valueOr(find(value), Color{}); }
Texture* Material::texture(std::string_view value) const { return valueOr(find(value), Ref<Texture>()); }

void Material::setNumber(std::string_view value, float number) { set(value, number); }
void Material::setColor(std::string_view value, const Color& color) { set(value, color); }
void Material::setTexture(std::string_view value, Texture* texture) { set(value, Ref<Texture>(texture)); }

}  // namespace engine
