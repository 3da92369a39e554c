/*
 * Fits a square depth map around figures as the light sees them, and makes it the target of
 * OpenGL's drawing. aim() only computes the matrix and the softness. beginDrawing() creates the
 * texture and framebuffer at first use and remembers the target and viewport in use, which
 * endDrawing() brings back, so the two calls belong together.
 */
#include "engine/model/shadow_map.h"

#include <epoxy/gl.h>

namespace engine {

constexpr float kLongest = 30;      // metres that a shadow falls at the most
constexpr float kSoftEdge = 0.03f;  // metres

void ShadowMap::aim(const std::vector<Bounds>& figures, const Vec3& light) {
  const Quat turn = Quat::lookRotation(light);
  Bounds seen;  // from the light
  for (const Bounds& figure : figures) {
    const Vec3 middle = turn.inverse() * figure.center();
    // A ball around the box keeps its size however the light turns.
    const float radius = length(figure.size()) / 2;
    seen.add(middle - Vec3{radius, radius, radius});
    seen.add(middle + Vec3{radius, radius, radius});
  }

  // Its size grows in steps and its pixels keep their places in the world, or edges would crawl.
  const float needed = std::max(seen.size().x, seen.size().y);
  // Sides are powers of the square root of 2: 5 m needed becomes 5.1 with the margin, then 5.66.
  // The margin also makes up for the shift by snapping.
  const float side = std::exp2(std::ceil(2 * std::log2(std::max(needed, 1.0f) * 1.02f)) / 2);
  const float pixel = side / kSide;
  const auto snapped = [pixel](float at) { return std::floor(at / pixel) * pixel; };
  const Vec3 corner{snapped(seen.center().x - side / 2), snapped(seen.center().y - side / 2), seen.min.z};
  // The stage behind the last figure needs depths within the map too.
  const float depth = seen.size().z + kLongest;
  // At least 1.2 pixels, which takes over once the side exceeds 25.6 m.
  softness_ = std::max(kSoftEdge / side, 1.2f / kSide);

  const Vec3 x = turn * Vec3{1, 0, 0}, y = turn * Vec3{0, 1, 0}, z = turn * Vec3{0, 0, 1};
  const auto column = [&](float ofX, float ofY, float ofZ) {
    return std::array{ofX / side, ofY / side, ofZ / depth};
  };
  // The inverse of a rotation is its transpose, so each column gathers one component of all three
  // axes.
  const std::array columns{column(x.x, y.x, z.x), column(x.y, y.y, z.y), column(x.z, y.z, z.z),
                           column(-corner.x, -corner.y, -corner.z)};
  for (size_t i = 0; i < 4; ++i) {
    std::copy(columns[i].begin(), columns[i].end(), matrix_.begin() + static_cast<ptrdiff_t>(i * 4));
    matrix_[i * 4 + 3] = i == 3;
  }
}

void ShadowMap::make() {
  glBindTexture(GL_TEXTURE_2D, map_.make());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, kSide, kSide, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Sampling now answers how much is lit, not a depth.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glBindFramebuffer(GL_FRAMEBUFFER, target_.make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, map_.name(), 0);
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
  glReadBuffer(GL_NONE);
}

void ShadowMap::beginDrawing() {
  // This has to come before make(), which binds a framebuffer of its own.
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &outerTarget_);
  glGetIntegerv(GL_VIEWPORT, outerView_.data());
  if (!map_.name()) make();
  glBindFramebuffer(GL_FRAMEBUFFER, target_.name());
  glViewport(0, 0, kSide, kSide);
  glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::endDrawing() {
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<uint32_t>(outerTarget_));
  glViewport(outerView_[0], outerView_[1], outerView_[2], outerView_[3]);
}

}  // namespace engine
