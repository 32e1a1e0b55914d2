#include "engine/exportedskeleton.h"

#include "engine/exportedmovements.h"

namespace engine {

bool IsExportedSkeleton(const nlohmann::json& root) { return root.is_object() && root.contains("skins"); }

void ReadExportedSkeleton(SkeletonData& data, const nlohmann::json& root, const std::string& atlas) {
    if (atlas.empty()) throw std::runtime_error("its \".atlas\" is missing");
    ExportedFigure figure(data, atlas);
    try {
        figure.Read(root);
        ReadMovements(figure, root);
    } catch (const std::exception& error) {
        throw std::runtime_error(figure.place + ": " + error.what());
    }
}

}  // namespace engine
