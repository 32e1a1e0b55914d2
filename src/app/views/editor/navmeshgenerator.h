// Splits the walkable area of every tile map into triangles and writes one file per map.
#pragma once
#include "rules/managers.h"

class NavMeshGenerator final : public ManagerBase {
  public:
    std::string GenerateNavMesh();  // returns a report of the written files
};
