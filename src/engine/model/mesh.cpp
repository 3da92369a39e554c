/*
 * Turns mesh data into something that can be drawn. open() reads it from bytes and make() takes it
 * ready made; both then measure how far the corners of each bone reach. Nothing goes to the
 * graphics card until handle() is first called with graphics ready; from then on it returns the
 * same vertex array.
 */
#include "engine/model/mesh.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine {

REGISTER_ASSET(Mesh, Mesh::open)

std::unique_ptr<Asset> Mesh::open(const AssetData& data) {
  auto mesh = std::make_unique<Mesh>();
  if (!MeshData::read(data.bytes, mesh->data_)) return nullptr;
  mesh->measure();
  return mesh;
}

Mesh* Mesh::make(MeshData data) {
  auto* mesh = new Mesh;
  mesh->owned_ = true;
  mesh->data_ = std::move(data);
  mesh->measure();
  return mesh;
}

// Appends to reach_, so it must run just once for a mesh.
void Mesh::measure() {
  std::vector<Bounds> boxes(data_.bones.size());
  for (const MeshData::Corner& corner : data_.corners)
    for (size_t i = 0; i < corner.bones.size(); ++i)
      if (corner.weights[i] && corner.bones[i] < boxes.size()) boxes[corner.bones[i]].add(corner.position);
  // Half the diagonal of the box, so the ball holds all its corners: a box of 2 by 2 by 1 has the
  // diagonal 3 and the radius 1.5.
  for (const Bounds& box : boxes) reach_.push_back({box.center(), box.empty() ? -1 : length(box.size()) / 2});
}

// --- On the graphics card

namespace {

using Corner = MeshData::Corner;

template <class T>
void fill(GLenum buffer, uint32_t name, const std::vector<T>& with) {
  // The buffer stays bound, which numbers() and integers() rely on: they describe the array buffer
  // bound at the time.
  glBindBuffer(buffer, name);
  glBufferData(buffer, static_cast<GLsizeiptr>(with.size() * sizeof(T)), with.data(), GL_STATIC_DRAW);
}

const void* at(size_t offset) { return reinterpret_cast<const void*>(offset); }

void numbers(GLuint place, GLint count, GLenum type, size_t offset) {
  glEnableVertexAttribArray(place);
  // Whole numbers are scaled to fractions, so a colour byte of 255 arrives as 1; floats pass as
  // they are.
  glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Corner), at(offset));
}

void integers(GLuint place, size_t offset) {
  glEnableVertexAttribArray(place);
  // Unscaled, because bone numbers and mark bits must arrive as whole numbers.
  glVertexAttribIPointer(place, 4, GL_UNSIGNED_BYTE, sizeof(Corner), at(offset));
}

}  // namespace

uint32_t Mesh::handle() const {
  if (!graphics::ready()) return 0;
  if (array_.name()) return array_.name();

  // Bound before the buffers are filled, because the vertex array records the index buffer bound
  // while it is current.
  glBindVertexArray(array_.make());
  if (data_.bones.empty()) {  // to the shaders its object is the one bone
    std::vector<Corner> corners = data_.corners;
    // Full weight on bone 0 and none on the other three. This is done on a copy, so data() still
    // shows the corners as they were given.
    for (Corner& corner : corners) corner.bones = {}, corner.weights = {255};
    fill(GL_ARRAY_BUFFER, corners_.make(), corners);
  } else {
    fill(GL_ARRAY_BUFFER, corners_.make(), data_.corners);
  }
  fill(GL_ELEMENT_ARRAY_BUFFER, indices_.make(), data_.indices);

  // The same places as in render/shaders/common.glsl.
  numbers(0, 3, GL_FLOAT, offsetof(Corner, position));
  numbers(1, 4, GL_BYTE, offsetof(Corner, normal));
  numbers(2, 4, GL_UNSIGNED_BYTE, offsetof(Corner, color));
  integers(3, offsetof(Corner, bones));
  numbers(4, 4, GL_UNSIGNED_BYTE, offsetof(Corner, weights));
  integers(5, offsetof(Corner, marks));
  numbers(6, 2, GL_UNSIGNED_SHORT, offsetof(Corner, uv));
  // Unbound so that index buffers bound later don't change this array.
  glBindVertexArray(0);
  return array_.name();
}

}  // namespace engine
