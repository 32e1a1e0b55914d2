#include "engine/tilemapdata.h"

#include <charconv>
#include <filesystem>
#include <pugixml.hpp>

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/packedtiles.h"

namespace engine {
namespace {

constexpr int mostTiles = 16 << 20;  // limit for one layer

class MapReader {
  public:
    MapReader(TileMapData& map, std::string folder, std::string name)
        : map_(map), folder_(std::move(folder)), name_(std::move(name)) {}

    void Read(const std::string& text) {
        pugi::xml_document document;
        pugi::xml_node root = Parse(document, text, "map");
        if (std::string(root.attribute("orientation").as_string("orthogonal")) != "orthogonal")
            Fail("the map isn't orthogonal");
        if (root.attribute("infinite").as_bool()) Fail("infinite maps aren't supported");
        map_.columns = WholeNumber(root, "width", mostTiles);
        map_.rows = WholeNumber(root, "height", mostTiles);
        if (static_cast<int64_t>(map_.columns) * map_.rows > mostTiles) Fail("the map is too large");
        map_.tile = {Number(root, "tilewidth"), Number(root, "tileheight")};
        ReadProperties(root, map_.properties);
        for (pugi::xml_node node : root.children()) {
            std::string kind = node.name();
            if (kind == "tileset") ReadTileSet(node);
            if (kind == "layer") ReadLayer(node);
            if (kind == "objectgroup") ReadGroup(node);
            if (kind == "group" || kind == "imagelayer")
                printFlaw("%s: layers of the kind %s aren't shown", name_, kind);
        }
    }

  private:
    [[noreturn]] void Fail(const std::string& cause) const { throw std::runtime_error(name_ + ": " + cause); }

    pugi::xml_node Parse(pugi::xml_document& document, const std::string& text, const char* element) const {
        pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
        if (!result) {
            auto end = text.begin() + std::min<size_t>(result.offset, text.size());
            Fail(base::Format("line %d: %s", 1 + std::count(text.begin(), end, '\n'), result.description()));
        }
        pugi::xml_node root = document.child(element);
        if (!root) Fail(base::Format("no element <%s>", element));
        return root;
    }
    float Number(const pugi::xml_node& node, const char* key) const {
        float value = node.attribute(key).as_float();
        if (!(value > 0)) Fail(base::Format("<%s> needs a %s above 0", node.name(), key));
        return value;
    }
    int WholeNumber(const pugi::xml_node& node, const char* key, int most) const {
        float value = Number(node, key);
        if (value > static_cast<float>(most))
            Fail(base::Format("<%s>: the %s %s is too large", node.name(), key, node.attribute(key).value()));
        return static_cast<int>(value);
    }
    static void ReadProperties(const pugi::xml_node& node, std::map<std::string, std::string>& to) {
        for (pugi::xml_node property : node.child("properties").children("property")) {
            pugi::xml_attribute value = property.attribute("value");
            to[property.attribute("name").value()] = value ? value.value() : property.text().get();
        }
    }

    void ReadTileSet(const pugi::xml_node& node) {
        TileMapData::TileSet set;
        set.first = node.attribute("firstgid").as_uint(1);
        if (std::string source = node.attribute("source").value(); !source.empty()) {
            std::string file = folder_ + source;
            auto text = base::TheFiles().Read(file);
            if (!text) Fail("there is no tile set " + file);
            pugi::xml_document document;
            MapReader reader(map_, std::filesystem::path(file).parent_path().string() + "/", file);
            reader.FillTileSet(set, reader.Parse(document, *text, "tileset"));
        } else {
            FillTileSet(set, node);
        }
        map_.sets.push_back(std::move(set));
    }
    void FillTileSet(TileMapData::TileSet& set, const pugi::xml_node& node) const {
        set.tile = {Number(node, "tilewidth"), Number(node, "tileheight")};
        for (pugi::xml_node tile : node.children("tile")) {
            const uint32_t id = tile.attribute("id").as_uint();
            ReadProperties(tile, set.properties[id]);
            set.count = std::max(set.count, id + 1);
        }
        pugi::xml_node image = node.child("image");
        if (!image) return;  // each tile has a picture of its own
        set.picture = {Number(image, "width"), Number(image, "height")};
        set.margin = node.attribute("margin").as_int();
        set.spacing = node.attribute("spacing").as_int();
        auto fit = [&](float length, float tile) {
            return static_cast<int>((length - 2 * set.margin + set.spacing) / (tile + set.spacing));
        };
        set.columns = node.attribute("columns").as_int(fit(set.picture.width, set.tile.width));
        if (set.columns < 1) Fail("a tile set is narrower than a tile");
        set.count = node.attribute("tilecount")
                        .as_uint(set.columns * std::max(0, fit(set.picture.height, set.tile.height)));
        set.image =
            std::filesystem::path(folder_ + image.attribute("source").value()).lexically_normal().string();
    }

    void ReadLayer(const pugi::xml_node& node) {
        TileMapData::Layer layer;
        layer.name = node.attribute("name").value();
        layer.opacity = node.attribute("opacity").as_float(1);
        layer.visible = node.attribute("visible").as_bool(true);
        layer.offset = {node.attribute("offsetx").as_float(), -node.attribute("offsety").as_float()};
        pugi::xml_node data = node.child("data");
        std::string encoding = data.attribute("encoding").value();
        size_t wanted = static_cast<size_t>(map_.columns) * map_.rows;
        if (encoding == "csv")
            ReadCsv(layer, data.text().get());
        else if (encoding.empty())
            for (pugi::xml_node tile : data.children("tile"))
                layer.tiles.push_back(tile.attribute("gid").as_uint());
        else if (encoding == "base64")
            ReadPacked(layer, data, wanted);
        else
            Fail("layer " + layer.name + ": save its tiles as CSV, not as " + encoding);
        if (layer.tiles.size() != wanted)
            Fail(base::Format("layer %s has %d tiles instead of %d", layer.name, layer.tiles.size(), wanted));
        bool hidesSome = false;
        for (uint32_t tile : layer.tiles) {
            if ((tile & TileMapData::number) == 0) continue;
            const TileMapData::TileSet* set = map_.TileSetOf(tile);
            if (!set)
                Fail(base::Format("layer %s: no tile set has the tile %d", layer.name,
                                  tile & TileMapData::number));
            hidesSome = hidesSome || set->image.empty();
        }
        if (hidesSome)
            printFlaw("%s: layer %s has tiles with separate pictures, which aren't shown", name_, layer.name);
        map_.layers.push_back(std::move(layer));
    }
    void ReadPacked(TileMapData::Layer& layer, const pugi::xml_node& data, size_t count) const {
        try {
            layer.tiles = UnpackTiles(data.text().get(), data.attribute("compression").value(), count);
        } catch (const std::runtime_error& error) {
            Fail("layer " + layer.name + ": " + error.what());
        }
    }
    void ReadCsv(TileMapData::Layer& layer, std::string_view text) const {
        const char* at = text.data();
        const char* end = at + text.size();
        while (true) {
            while (at != end && (*at == ',' || std::isspace(static_cast<unsigned char>(*at)))) ++at;
            if (at == end) return;
            uint32_t tile = 0;
            auto [next, error] = std::from_chars(at, end, tile);
            if (error != std::errc())
                Fail("layer " + layer.name +
                     ": not a tile number: " + std::string(at, std::min(at + 12, end)));
            layer.tiles.push_back(tile);
            at = next;
        }
    }

    void ReadGroup(const pugi::xml_node& node) {
        TileMapData::ObjectGroup group{
            node.attribute("name").value(),
            {node.attribute("offsetx").as_float(), -node.attribute("offsety").as_float()},
            {}};
        float height = map_.Pixels().height;
        for (pugi::xml_node from : node.children("object")) {
            TileMapData::Object object;
            object.id = from.attribute("id").as_int();
            object.name = from.attribute("name").value();
            object.type =
                from.attribute("type") ? from.attribute("type").value() : from.attribute("class").value();
            object.size = {from.attribute("width").as_float(), from.attribute("height").as_float()};
            object.tile = from.attribute("gid").as_uint();
            object.turn = from.attribute("rotation").as_float();
            object.visible = from.attribute("visible").as_bool(true);
            float x = from.attribute("x").as_float(), y = height - from.attribute("y").as_float();
            // Tiles are placed by their lower edge.
            object.position = {x, object.tile ? y : y - object.size.height};
            object.polygon = Points(from.child("polygon"), {x, y});
            object.line = Points(from.child("polyline"), {x, y});
            ReadProperties(from, object.properties);
            group.objects.push_back(std::move(object));
        }
        map_.groups.push_back(std::move(group));
    }
    static std::vector<base::Vec2> Points(const pugi::xml_node& node, base::Vec2 from) {
        std::vector<base::Vec2> points;
        const char* at = node.attribute("points").value();
        char* end = nullptr;
        while (true) {
            float x = std::strtof(at, &end);
            if (end == at || *end != ',') return points;
            float y = std::strtof(end + 1, &end);
            points.push_back({from.x + x, from.y - y});
            at = end;
        }
    }

    TileMapData& map_;
    std::string folder_, name_;
};

}  // namespace

base::Rect TileMapData::TileSet::TileBox(uint32_t index) const {
    auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    auto edge = static_cast<float>(margin), gap = static_cast<float>(spacing);
    return {edge + column * (tile.width + gap), edge + row * (tile.height + gap), tile.width, tile.height};
}

const TileMapData::TileSet* TileMapData::TileSetOf(uint32_t tile) const {
    tile &= number;
    for (const TileSet& set : sets)
        if (tile >= set.first && tile - set.first < set.count) return &set;
    return nullptr;
}

std::map<std::string, std::string> TileMapData::PropertiesOf(uint32_t tile) const {
    const TileSet* set = TileSetOf(tile);
    if (!set) return {};
    const auto found = set->properties.find((tile & number) - set->first);
    return found == set->properties.end() ? std::map<std::string, std::string>() : found->second;
}

const TileMapData::ObjectGroup* TileMapData::Group(const std::string& name) const {
    for (const ObjectGroup& group : groups)
        if (group.name == name) return &group;
    return nullptr;
}

TileMapData TileMapData::Read(const std::string& text, const std::string& folder, const std::string& name) {
    TileMapData map;
    MapReader(map, folder, name).Read(text);
    return map;
}

}  // namespace engine
