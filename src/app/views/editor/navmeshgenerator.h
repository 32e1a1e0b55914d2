// Cuts the free ground of every tile map into triangles, one file for each map.
#pragma once
#include "rules/managers.h"

class NavMeshGenerator final : public ManagerBase {
  public:
    std::string GenerateNavMesh();  // tells what was written
};
