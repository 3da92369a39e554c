/*
 * Builds graphics programs from the texts in shaderTexts::kAll and hands them the values of
 * materials. find() keeps the built programs by name, and build() notes in values_ which uniforms
 * a material can set, so that take() only has to walk that list. take() writes to whichever
 * program is in use, so use() has to come before it.
 */
#include "engine/render/shader.h"

#include <epoxy/gl.h>

#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/model/material.h"
#include "engine/render/graphics.h"

namespace engine {

namespace {

std::string textOf(std::string_view name) {
  for (const shaderTexts::Text* text = shaderTexts::kAll; text->name; ++text)
    if (text->name == name) return text->text;
  return {};
}

std::string withIncludes(std::string text) {
  constexpr std::string_view kInclude = "#include \"", kEnding = ".glsl\"";
  // The search starts from the top after each replacement, so includes within included texts are
  // resolved too. An unknown name leaves nothing in its place. Texts must not include each other
  // in a circle, since the loop runs until no include is left.
  for (size_t at; (at = text.find(kInclude)) != std::string::npos;) {
    const size_t name = at + kInclude.size(), end = text.find(kEnding, name);
    if (end == std::string::npos) break;
    text.replace(at, end + kEnding.size() - at, textOf(text.substr(name, end - name)));
  }
  return text;
}

}  // namespace

const Shader* Shader::find(std::string_view name) {
  static std::map<std::string, Shader, std::less<>> built;
  static uint32_t context = 0;
  // Programs belong to the context they were built in. A new one empties the map, so a pointer
  // from find() must not be kept beyond its context.
  if (context != graphics::context()) built.clear();
  context = graphics::context();
  auto found = built.find(name);
  if (found == built.end()) {
    // The entry is made before building, so a failure is remembered as well: it is logged once per
    // context, not at each call.
    found = built.emplace(name, Shader()).first;
    found->second.build(name);
  }
  return found->second.program_ ? &found->second : nullptr;
}

void Shader::build(std::string_view name) {
  const std::string own = textOf(name);
  if (own.empty()) return log::error("There is no shader \"{0}\"", name);
  const std::string text = withIncludes(textOf("common") + own);
  // The same text is compiled twice. Only the first pass defines VERTEX, and `varying` becomes out
  // there and in here.
  program_ =
      graphics::buildProgram(("#version 330 core\n#define VERTEX\n#define varying out\n" + text).c_str(),
                             ("#version 330 core\n#define varying in\n" + text).c_str());
  if (!program_) return log::error("The shader \"{0}\" doesn't work", name);

  const auto bindBlock = [this](const char* block, GLuint to) {
    const GLuint index = glGetUniformBlockIndex(program_, block);
    if (index != GL_INVALID_INDEX) glUniformBlockBinding(program_, index, to);
  };
  bindBlock("Picture", kPictureBlock);
  bindBlock("Models", kModelsBlock);
  // glUniform1i acts on the program in use, so this must precede the sampler units set below.
  use();
  glUniform1i(place("shadowMap"), kShadowUnit);
  places = {place("starts"), place("lampCount"), place("lamps"), place("lampColors"), place("shadowed")};

  GLint count = 0, units = 0;
  glGetProgramiv(program_, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char uniform[100];
    GLint size;
    Value value;
    glGetActiveUniform(program_, static_cast<GLuint>(i), sizeof uniform, nullptr, &size, &value.type,
                       uniform);
    if (uniform[0] != '_') continue;
    value.name = uniform;
    value.place = place(uniform);
    // For a uniform "_X" this looks up "has_X"; -1 if the program lacks it.
    value.has = place(("has" + value.name).c_str());
    // Units count up from 0 and the shadow map has 7, which leaves 0 to 6, seven textures, for
    // materials.
    if (value.type == GL_SAMPLER_2D) glUniform1i(value.place, value.unit = units++);
    values_.push_back(value);
  }
}

void Shader::use() const { glUseProgram(program_); }

int32_t Shader::place(const char* uniform) const { return glGetUniformLocation(program_, uniform); }

void Shader::take(const Material& material) const {
  for (const Value& value : values_) {
    if (value.type == GL_FLOAT) {
      glUniform1f(value.place, material.number(value.name));
    } else if (value.type == GL_FLOAT_VEC4) {
      const Color color = material.color(value.name);
      glUniform4f(value.place, color.r, color.g, color.b, color.a);
    } else if (value.type == GL_SAMPLER_2D) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLuint>(value.unit));  // first: handle() may send its pixels
      const Texture* texture = material.texture(value.name);
      const uint32_t handle = texture ? texture->handle() : 0;
      glBindTexture(GL_TEXTURE_2D, handle);
      glUniform1i(value.has, handle != 0);
      // has was set from the handle, so a texture that has no name on the card counts as absent;
      // the general line below would overwrite that.
      continue;
    }
    if (value.has >= 0) glUniform1i(value.has, material.has(value.name));
  }
  // Code that binds textures without choosing a unit then doesn't hit the last one used here.
  glActiveTexture(GL_TEXTURE0);
}

}  // namespace engine
