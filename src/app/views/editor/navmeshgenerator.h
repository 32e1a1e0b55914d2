// Cuts the free ground of every tile map into triangles, one file for each map.
#pragma once
#include "rules/managers.h"

class NavMeshGenerator final : public ManagerBase {
  public:
    void GenerateNavMesh();
};
