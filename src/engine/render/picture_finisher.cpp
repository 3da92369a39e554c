// Draws the effects of picture_effects.h. What spreads is gathered in pictures a quarter as large and
// smaller, so that it costs little on phones; then one pass over the whole picture puts all together.

#include <epoxy/gl.h>

#include <array>

#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/picture_effects.h"
#include "engine/render/screen.h"
#include "engine/render/shader.h"

namespace engine {

namespace {

constexpr int32_t kAfterAll = 1000;  // in the order of what draws into a camera's picture

// One that only another pass reads.
class Sketch {
 public:
  // Makes texture and frame buffer anew when the size differs or the context has gone, and leaves
  // this as the target of drawing. It doesn't clear: spreadLight() adds to what is there.
  void drawInto(int32_t width, int32_t height) {
    if (!texture_.name() || width != width_ || height != height_) make(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, target_.name());
    glViewport(0, 0, width_, height_);
  }
  uint32_t handle() const { return texture_.name(); }
  // Size of one pixel in texture coordinates; makes sense only after drawInto(), as the sides are
  // 0 before.
  Vec2 pixel() const { return {1 / static_cast<float>(width_), 1 / static_cast<float>(height_)}; }

 private:
  // Binds its texture to the active unit, so callers bind what they read after drawInto(), not
  // before.
  void make(int32_t width, int32_t height) {
    width_ = width;
    height_ = height;
    glBindTexture(GL_TEXTURE_2D, texture_.make());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // The default filter for shrinking expects smaller levels, which this texture doesn't have,
    // and it would count as incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    // Otherwise blurring at one edge would fetch colours from the opposite one.
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, target_.make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.name(), 0);
  }

  int32_t width_ = 0, height_ = 0;
  CardObject texture_{CardObject::Kind::Texture};
  CardObject target_{CardObject::Kind::FrameBuffer};
};

// One of these serves all cameras. finish() sets source_, width_ and height_, which the other
// passes read, so they run only from there. Cameras with pictures of different sizes make it
// create its textures anew in turn.
class Finisher {
 public:
  void finish(const Camera& camera, const PictureValues& values, const RadialBlur* blur);

 private:
  void spreadLight(float from);
  void darkenCorners(const Camera& camera, const RenderTexture& picture);
  void copyDepths(const RenderTexture& picture);
  // Draws into whatever target is bound and reads from the active unit, which callers set to 0.
  void soften(uint32_t source, Vec2 reach, float from = -1) const;
  void blurOutward(float distance);
  // One triangle without any buffer: the vertex shader has to find the corners by itself. The core
  // profile still wants a vertex array bound, which is what noCorners_ is for.
  static void drawAll() { glDrawArrays(GL_TRIANGLES, 0, 3); }

  uint32_t source_ = 0;
  int32_t width_ = 0, height_ = 0;
  std::array<Sketch, 4> glows_;  // the first a quarter as wide as the picture, each next one half of that
  Sketch blurred_;
  Sketch rough_, open_;  // how much light reaches each place
  CardObject depths_{CardObject::Kind::Texture};
  CardObject depthTarget_{CardObject::Kind::FrameBuffer};
  int32_t depthWidth_ = 0, depthHeight_ = 0;
  CardObject noCorners_{CardObject::Kind::VertexArray};
};

void bind(uint32_t unit, uint32_t texture) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, texture);
}

void Finisher::finish(const Camera& camera, const PictureValues& values, const RadialBlur* blur) {
  const RenderTexture& picture = camera.target ? *camera.target : screen::picture();
  const Shader* shader = Shader::find("finish");
  source_ = picture.handle();
  width_ = picture.width();
  height_ = picture.height();
  glBindVertexArray(noCorners_.name() ? noCorners_.name() : noCorners_.make());
  // Lets the triangle appear whichever way round its corners run.
  glDisable(GL_CULL_FACE);
  if (values.occlusion > 0) darkenCorners(camera, picture);
  if (values.bloom > 0) spreadLight(values.bloomFrom);
  if (blur) blurOutward(blur->distance);

  // The passes before have left their own targets and viewports behind.
  glBindFramebuffer(GL_FRAMEBUFFER, picture.target());
  glViewport(0, 0, width_, height_);
  if (!shader) return;
  const bool hasTable = values.table && values.share > 0;
  const uint32_t table = hasTable ? values.table->handle() : 0;
  shader->use();
  const auto number = [shader](const char* name, float value) { glUniform1f(shader->place(name), value); };
  const auto color = [shader](const char* name, const Color& c, float last) {
    glUniform4f(shader->place(name), c.r, c.g, c.b, last);
  };
  // A pass that wasn't asked for leaves 0 or an older picture here; its number below is then 0 or
  // less.
  const std::pair<const char*, uint32_t> sources[] = {{"picture", source_},
                                                      {"glow", glows_[0].handle()},
                                                      {"blurred", blurred_.handle()},
                                                      {"table", table},
                                                      {"open", open_.handle()}};
  for (GLint unit = 0; const auto& [name, texture] : sources) {
    // The texture and the shader's sampler have to get the same unit, so it is raised only after
    // both.
    bind(static_cast<uint32_t>(unit), texture);
    glUniform1i(shader->place(name), unit++);
  }
  number("bloom", values.bloom);
  number("occlusion", values.occlusion);
  number("blur", blur ? blur->strength : 0);
  number("squares", table ? static_cast<float>(values.table->height()) : 0);
  number("share", values.share);
  color("tint", values.tint, 1);
  color("edge", values.edge, values.vignette);
  drawAll();
  // Sketch::make() and others bind to whichever unit is active, so the first is made active again.
  glActiveTexture(GL_TEXTURE0);
  glBindVertexArray(0);
}

// Down to ever smaller pictures, then up again, each adding to the next larger one.
void Finisher::spreadLight(float from) {
  glActiveTexture(GL_TEXTURE0);
  for (size_t i = 0; i < glows_.size(); ++i) {
    // A picture of 1920 by 1080 gives 480 by 270, 240 by 135, 120 by 67 and 60 by 33. Tiny
    // pictures stop at 1, since a texture needs at least one pixel.
    const int32_t part = 4 << i;
    glows_[i].drawInto(std::max(width_ / part, 1), std::max(height_ / part, 1));
    if (i == 0)
      soften(source_, {1 / static_cast<float>(width_), 1 / static_cast<float>(height_)}, from);
    else
      soften(glows_[i - 1].handle(), glows_[i - 1].pixel());
  }
  glEnable(GL_BLEND);
  // Adds the smaller picture to what the way down left in the larger one.
  glBlendFunc(GL_ONE, GL_ONE);
  for (size_t i = glows_.size() - 1; i > 0; --i) {
    // Has to give the size from the way down: for i = 3 it is 16, just like 4 << 2 for glows_[2].
    // Any other size would make that texture anew and lose what it holds.
    const int32_t part = 2 << i;
    glows_[i - 1].drawInto(std::max(width_ / part, 1), std::max(height_ / part, 1));
    // Half a pixel of the smaller picture is about one of the larger.
    soften(glows_[i].handle(), glows_[i].pixel() * 0.5f);
  }
  glDisable(GL_BLEND);
}

// Depths of pictures with several samples for each pixel can't be read where they are.
void Finisher::copyDepths(const RenderTexture& picture) {
  if (!depths_.name() || depthWidth_ != width_ || depthHeight_ != height_) {
    depthWidth_ = width_;
    depthHeight_ = height_;
    glBindTexture(GL_TEXTURE_2D, depths_.make());
    // Depths can be copied only between equal formats, so this one is tied to that of the picture.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width_, height_, 0, GL_DEPTH_COMPONENT,
                 GL_UNSIGNED_INT, nullptr);
    // A mean of two depths would be a place where nothing lies.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, depthTarget_.make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depths_.name(), 0);
    // Without a colour attached, the frame buffer is complete only if it neither draws nor reads
    // colours. It remembers this, so once is enough.
    const GLenum noColors = GL_NONE;
    glDrawBuffers(1, &noColors);
    glReadBuffer(GL_NONE);
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.target());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, depthTarget_.name());
  // Copying also reduces several samples to one. For that both areas must be equally large, and
  // depths allow no filter but GL_NEAREST.
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

void Finisher::darkenCorners(const Camera& camera, const RenderTexture& picture) {
  const Shader* shader = Shader::find("occlusion");
  if (!shader) return;
  picture.needDepth();
  glActiveTexture(GL_TEXTURE0);
  copyDepths(picture);
  const int32_t width = std::max(width_ / 2, 1), height = std::max(height_ / 2, 1);
  // Half the height that is seen, at distance 1 if there is perspective: 60 degrees give tan(30°),
  // about 0.577. Dividing by 360 halves the angle and turns it into radians at once.
  const float up = camera.orthographic ? camera.size : std::tan(camera.fieldOfView * kPi / 360);
  rough_.drawInto(width, height);
  shader->use();
  // After drawInto(), which may have bound a new texture to this unit.
  glBindTexture(GL_TEXTURE_2D, depths_.name());
  glUniform2f(shader->place("texel"), 1 / static_cast<float>(width_), 1 / static_cast<float>(height_));
  glUniform4f(shader->place("lens"), up * camera.aspect(), up, camera.nearPlane, camera.farPlane);
  glUniform1f(shader->place("isFlat"), camera.orthographic ? 1 : 0);
  drawAll();
  // A second picture, because a texture can't be read while it is drawn into.
  open_.drawInto(width, height);
  soften(rough_.handle(), rough_.pixel());
}

void Finisher::soften(uint32_t source, Vec2 reach, float from) const {
  const Shader* shader = Shader::find("soften");
  if (!shader) return;
  shader->use();
  glBindTexture(GL_TEXTURE_2D, source);
  glUniform2f(shader->place("reach"), reach.x, reach.y);
  glUniform1f(shader->place("from"), from);
  drawAll();
}

// Blurs the whole picture at half its size; how much of that is seen is decided by the strength in
// the last pass.
void Finisher::blurOutward(float distance) {
  const Shader* shader = Shader::find("blur");
  if (!shader) return;
  blurred_.drawInto(std::max(width_ / 2, 1), std::max(height_ / 2, 1));
  shader->use();
  bind(0, source_);
  glUniform1f(shader->place("reach"), distance);
  drawAll();
}

void finish(const Camera& camera) {
  const auto* effects = camera.get<PictureEffects>();
  const auto* blur = camera.get<RadialBlur>();
  // values() looks at enabled() for the other effects; for the blur it has to happen here.
  if (blur && (!blur->enabled() || blur->strength <= 0)) blur = nullptr;
  const PictureValues values = effects ? effects->values() : PictureValues{};
  // Leaves before anything is made on the card, so a camera without effects costs no pass.
  if (!blur && values.changeNothing()) return;
  static Finisher finisher;
  finisher.finish(camera, values, blur);
}
// Its value is never read: setting it adds finish() to the painters when the program starts.
[[maybe_unused]] const bool added = Camera::addPainter(kAfterAll, finish);

}  // namespace
}  // namespace engine
