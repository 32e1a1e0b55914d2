// Shows a tile map's layers. Only tiles inside the screen are drawn.
#pragma once
#include "engine/node.h"
#include "engine/tilemapdata.h"

namespace engine {

class TileMap : public Node {
  public:
    explicit TileMap(TileMapData data);
    ~TileMap() override;
    // Loads a game file; the files that it names are next to it. If it can't be read, that is logged
    // and the map shows nothing.
    static std::shared_ptr<TileMap> Load(const std::string& file);
    // Reads a map from TMX text. `folder` is where pictures and tile sets are found. Throws
    // with name, place and cause.
    static std::shared_ptr<TileMap> FromText(const std::string& text, const std::string& folder,
                                             const std::string& name);

    const TileMapData& Data() const { return data_; }
    void Draw(Renderer& renderer) override;
    int DrawnTiles() const { return drawnTiles_; }  // number of tiles drawn in the last frame

  protected:
    NodePtr MakeEmptyCopy() const override;

  private:
    struct Range {
        int left = 0, right = -1, top = 0, bottom = -1;  // columns and rows, both ends included
        bool operator==(const Range&) const = default;
    };
    struct Batch;
    Range VisibleTiles(const Renderer& renderer, Vec2 offset) const;
    void Fill(const TileMapData::Layer& layer, const Range& range);

    TileMapData data_;
    std::vector<std::vector<Batch>> batches_;  // for each layer, from the last frame
    std::vector<Range> ranges_;
    int drawnTiles_ = 0;
};

}  // namespace engine
