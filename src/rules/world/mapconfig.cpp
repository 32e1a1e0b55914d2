#include "rules/world/mapconfig.h"

#include "base/files.h"
#include "base/mismatch.h"
#include "base/text.h"
#include "rules/tables/jsonfile.h"

using base::Vec2;

namespace {

// Splits a comma-separated list and ignores empty names.
std::vector<std::string> SplitNames(const std::string& text) {
    std::vector<std::string> names = base::Split(text);
    std::erase(names, "");
    return names;
}

float ReadFloat(const script::Table& table, const char* key) { return static_cast<float>(table.Number(key)); }
Vec2 ReadPosition(const script::Table& table) { return {ReadFloat(table, "x"), ReadFloat(table, "y")}; }

MapPicture ReadPicture(const script::Table& table) {
    return {table.Text("image"), ReadPosition(table), DrawingOrder::Of(table)};
}

BuildingPart ReadPart(const script::Table& table) {
    auto look = [&](const char* image, const std::string& kind) {
        return BuildingPart::Look{table.Text(image), SplitNames(table.Text(kind + "Spine")),
                                  SplitNames(table.Text(kind + "Particle")),
                                  SplitNames(table.Text(kind + "Show"))};
    };
    return {ReadPicture(table), look("image", "normal"), look("occupyImage", "occupy"),
            look("alterimage", "open"), table.IsTrue("hideimage")};
}

BuildEntry Building(int64_t id, const script::Table& table) {
    BuildEntry entry;
    entry.id = id;
    entry.position = ReadPosition(table);
    entry.anchorPoint = ReadOffset(table.Text("anchorPoint"));
    entry.moveTarget = ReadOffset(table.Text(table.Text("visitpt", "movetarget")));
    entry.hintposL = ReadOffset(table.Text("hintposL"));
    entry.hintposR = ReadOffset(table.Text("hintposR"));
    entry.hintposT = ReadOffset(table.Text("hintposT"));
    entry.hintposB = ReadOffset(table.Text("hintposB"));
    entry.titleOffset = {ReadFloat(table, "titleoffsetx"), ReadFloat(table, "titleoffsety")};
    entry.radius = ReadFloat(table, "radius");
    entry.order = DrawingOrder::Of(table);
    for (const script::Entry& part : table.Sub("image").Entries())
        entry.parts.push_back(ReadPart(part.value.AsTable()));
    if (entry.parts.empty() && table.Has("image"))  // a single picture instead of a list
        entry.parts.push_back(ReadPart(script::Table::New({{"image", table.Text("image")}})));
    entry.skyAnima = SplitNames(table.Text("skyAnima"));
    entry.groundAnima = SplitNames(table.Text("groundAnima"));
    entry.partical = table.Text("partical");
    entry.soundid = table.Text("soundid");
    entry.altersoundid = table.Text("altersoundid");
    entry.undiscover = table.IsTrue("undiscover");
    entry.hidetitle = table.IsTrue("hidetitle");
    entry.isFlip = table.IsTrue("isFlip");
    return entry;
}

TreasureEntry ReadTreasure(const script::Table& table) {
    const script::Table list = table.Sub("image");
    return {ReadPosition(table), list ? list.Sub(1).Text("image") : table.Text("image"),
            DrawingOrder::Of(table)};
}

PathGridData ReadGrid(const script::Table& table) {
    PathGridData grid{table.Text("data"), {}, {}};
    for (double id : table.Sub("obsid").Numbers()) grid.obsid.push_back(static_cast<int64_t>(id));
    for (const script::Entry& entry : table.Entries())
        if (const std::string key = entry.key.Text();
            key.find_first_not_of("0123456789") == std::string::npos)
            grid.covered[std::atoi(key.c_str())] = static_cast<int>(entry.value.Int());
    return grid;
}

}  // namespace

DrawingOrder DrawingOrder::Of(const script::Table& thing) {
    return {thing.Text("zorder") == "zero", ReadOffset(thing.Text("anchor")).y};
}

Vec2 ReadOffset(const std::string& text) {
    const size_t comma = text.find(',');
    if (comma == std::string::npos) return {static_cast<float>(std::atof(text.c_str())), 0};
    return {static_cast<float>(std::atof(text.c_str())),
            static_cast<float>(std::atof(text.c_str() + comma + 1))};
}

std::string AreaKey(int x, int y) { return std::to_string(x) + "_" + std::to_string(y); }

base::Rect BuildEntry::HintBox() const {
    return {hintposL.x, hintposB.y, hintposR.x - hintposL.x, hintposT.y - hintposB.y};
}

WorldMapConfig::WorldMapConfig(const script::Table& table)
    : width(ReadFloat(table, "width")),
      height(ReadFloat(table, "height")),
      tilewidth(ReadFloat(table, "tilewidth")),
      tileheight(ReadFloat(table, "tileheight")),
      pathminigrid(ReadGrid(table.Sub("pathminigrid"))),
      source(table) {
    if (width <= 0 || height <= 0 || tilewidth <= 0 || tileheight <= 0)
        throw std::runtime_error("a world map needs width, height, tilewidth and tileheight");
    const script::Table properties = table.Sub("properties");
    soundid = properties.Text("soundid");
    startpos = properties.Text("startpos");
    rebornpos = properties.Text("rebornpos");
    for (const script::Entry& entry : table.Sub("build").Entries())
        build[entry.key.Text()] = ::Building(entry.key.Int(), entry.value.AsTable());
    for (const script::Entry& entry : table.Sub("treasure").Entries())
        treasure[entry.key.Text()] = ReadTreasure(entry.value.AsTable());
    for (const script::Entry& area : table.Sub("obsArea").Entries())
        for (const script::Entry& entry : area.value.AsTable().Entries()) {
            const script::Table row = entry.value.AsTable();
            obsArea[area.key.Text()].push_back({row.Text("gid"), ReadPosition(row), row.Text("refAreaTag"),
                                                static_cast<int>(row.Int("refAreaIdx"))});
        }
    for (const script::Entry& entry : table.Sub("obsTmpl").Entries()) {
        const script::Table row = entry.value.AsTable();
        ObstacleTemplate& tmpl = obsTmpl[entry.key.Text()];
        tmpl.obstype = row.Text("obstype", "base");
        tmpl.hasPosition = row.Has("x");
        tmpl.position = ReadPosition(row);
        for (const script::Entry& image : row.Sub("image").Entries())
            tmpl.images.push_back(ReadPicture(image.value.AsTable()));
    }
}

static std::string FileOf(int64_t mapId) { return "worldmap/tiledmap/" + std::to_string(mapId) + ".json"; }

bool WorldMapConfig::Exists(int64_t mapId) { return base::TheFiles().Exists(FileOf(mapId)); }

std::shared_ptr<const WorldMapConfig> WorldMapConfig::Read(int64_t mapId) {
    const std::string file = FileOf(mapId);
    try {
        return std::make_shared<WorldMapConfig>(ReadJsonFile(file));
    } catch (const std::exception& error) {
        throw base::Mismatch("%s: %s", file, error.what());
    }
}

const BuildEntry* WorldMapConfig::Building(int64_t id) const {
    const auto found = build.find(std::to_string(id));
    return found == build.end() ? nullptr : &found->second;
}

const ObstacleEntry* WorldMapConfig::ResolveReference(const ObstacleEntry& entry) const {
    if (entry.refAreaTag.empty()) return &entry;
    const auto area = obsArea.find(entry.refAreaTag);
    const bool isThere =
        area != obsArea.end() && entry.refAreaIdx > 0 && entry.refAreaIdx <= std::ssize(area->second);
    return isThere ? &area->second[static_cast<size_t>(entry.refAreaIdx - 1)] : nullptr;
}

Vec2 WorldMapConfig::TileCenter(const std::string& tile) const {
    const Vec2 cell = ReadOffset(tile);
    return {cell.x * tilewidth + tilewidth / 2, height - (cell.y * tileheight + tileheight / 2)};
}
