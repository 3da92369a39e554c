#pragma once
// What every mesh gets before it is stored, wherever its triangles come from: a plainer form for battles, and
// an order that the graphics card reads fast.

#include <array>
#include <string>
#include <vector>

#include "engine/model/mesh_data.h"

namespace pack {

std::array<int8_t, 4> normalBytes(const engine::Vec3& normal);

// Fewer triangles between the same corners; their surface moves by `error` metres at most.
std::vector<uint32_t> simplified(const std::vector<uint32_t>& triangles, const engine::Vec3* places,
                                 size_t count, size_t stride, float error);

void addSlot(engine::MeshData& mesh, std::string material, std::vector<uint32_t> near,
             std::vector<uint32_t> battle);
void finishCorners(engine::MeshData& mesh);  // behind the last slot

}  // namespace pack
