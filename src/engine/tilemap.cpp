#include "engine/tilemap.h"

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/picture.h"
#include "engine/renderer.h"

namespace engine {

// Consecutive tiles with the same picture.
struct TileMap::Batch {
    PicturePtr picture;
    Rect uv;  // the picture's place in its texture when the batch was filled
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
};

TileMap::TileMap(TileMapData data)
    : data_(std::move(data)), batches_(data_.layers.size()), ranges_(data_.layers.size()) {
    SetSize(data_.Pixels());
    SetAnchor({0, 0});
}

TileMap::~TileMap() = default;
NodePtr TileMap::MakeEmptyCopy() const { return New<TileMap>(data_); }

std::shared_ptr<TileMap> TileMap::Load(const std::string& file) {
    try {
        std::shared_ptr<TileMap> map;
        base::TheFiles().ReadWithFallback(file, [&](const std::string& text) {
            map = FromText(text, file.substr(0, file.rfind('/') + 1), file);
        });
        return map ? map : throw std::runtime_error("there is no map " + file);
    } catch (const std::exception& error) {
        printFlaw("%s", error.what());
        return New<TileMap>(TileMapData());
    }
}

std::shared_ptr<TileMap> TileMap::FromText(const std::string& text, const std::string& folder,
                                           const std::string& name) {
    return New<TileMap>(TileMapData::Read(text, folder, name));
}

TileMap::Range TileMap::VisibleTiles(const Renderer& renderer, Vec2 offset) const {
    const Affine& transform = renderer.state.transform;
    if (transform.a * transform.d == transform.b * transform.c) return {};
    Rect screen = transform.Inverse() * renderer.ShownBox();
    // Tiles that are larger than the map's cells extend up and to the right of their cell.
    float extraX = 0, extraY = 0;
    for (const auto& set : data_.sets) {
        extraX = std::max(extraX, set.tile.width - data_.tile.width);
        extraY = std::max(extraY, set.tile.height - data_.tile.height);
    }
    float height = data_.Pixels().height;
    auto cell = [](float place, float size, int count) {
        return std::clamp(static_cast<int>(std::floor(place / size)), -1, count);
    };
    return {std::max(0, cell(screen.x - offset.x - extraX, data_.tile.width, data_.columns)),
            std::min(data_.columns - 1, cell(screen.Right() - offset.x, data_.tile.width, data_.columns)),
            std::max(0, cell(height - (screen.Top() - offset.y), data_.tile.height, data_.rows)),
            std::min(data_.rows - 1,
                     cell(height - (screen.y - offset.y - extraY), data_.tile.height, data_.rows))};
}

void TileMap::Fill(const TileMapData::Layer& layer, const Range& range) {
    std::vector<Batch>& batches = batches_[&layer - data_.layers.data()];
    batches.clear();
    const TileMapData::TileSet* last = nullptr;
    for (int row = range.top; row <= range.bottom; ++row)
        for (int column = range.left; column <= range.right; ++column) {
            uint32_t tile = layer.tiles[static_cast<size_t>(row) * data_.columns + column];
            const TileMapData::TileSet* set = data_.TileSetOf(tile);
            if (!set || set->image.empty()) continue;
            if (set != last || batches.back().vertices.size() > 65000) {
                const PicturePtr picture = ThePictures().Get(set->image);
                batches.push_back({picture, picture->uv, {}, {}});
            }
            last = set;
            Batch& batch = batches.back();
            // The part to draw is slightly smaller than the tile, or the tile's neighbours in the picture
            // would show at the edges.
            constexpr float inset = 0.3f;
            Rect box = set->TileBox((tile & TileMapData::number) - set->first);
            float u[] = {(box.x + inset) / set->picture.width, (box.Right() - inset) / set->picture.width};
            // Lower, upper.
            float v[] = {(box.Top() - inset) / set->picture.height, (box.y + inset) / set->picture.height};
            float x = layer.offset.x + static_cast<float>(column) * data_.tile.width;
            float y = layer.offset.y + static_cast<float>(data_.rows - 1 - row) * data_.tile.height;
            auto first = static_cast<uint16_t>(batch.vertices.size());
            const Rect& uv = batch.uv;
            for (int corner = 0; corner < 4; ++corner) {
                int right = corner & 1, up = corner >> 1;
                // The corner's place in the tile's picture. The mirroring that was
                // applied last is undone first.
                int fromRight = tile & TileMapData::mirroredX ? 1 - right : right,
                    fromUp = tile & TileMapData::mirroredY ? 1 - up : up;
                if (tile & TileMapData::mirroredDiagonally)
                    std::tie(fromRight, fromUp) = std::pair(1 - fromUp, 1 - fromRight);
                batch.vertices.push_back(
                    {{x + static_cast<float>(right) * box.width, y + static_cast<float>(up) * box.height},
                     {uv.x + u[fromRight] * uv.width, uv.y + v[fromUp] * uv.height},
                     {}});
            }
            for (int corner : {0, 1, 2, 2, 1, 3})
                batch.indices.push_back(static_cast<uint16_t>(first + corner));
        }
}

void TileMap::Draw(Renderer& renderer) {
    drawnTiles_ = 0;
    uint8_t opacity = renderer.state.opacity;
    for (size_t i = 0; i < data_.layers.size(); ++i) {
        const TileMapData::Layer& layer = data_.layers[i];
        if (!layer.visible) continue;
        Range range = VisibleTiles(renderer, layer.offset);
        const bool moved = std::ranges::any_of(
            batches_[i], [](const Batch& batch) { return !(batch.uv == batch.picture->uv); });
        if (range != ranges_[i] || moved) Fill(layer, range);
        ranges_[i] = range;
        renderer.state.opacity = static_cast<uint8_t>(static_cast<float>(opacity) * layer.opacity);
        for (const Batch& batch : batches_[i]) {
            renderer.DrawTriangles(batch.picture->texture, batch.vertices, batch.indices);
            drawnTiles_ += static_cast<int>(batch.vertices.size() / 4);
        }
    }
    renderer.state.opacity = opacity;
}

}  // namespace engine
