#include "app/views/editor/navmeshgenerator.h"

#include "app/models/editor/editor.h"
#include "app/models/editor/templateconvertor.h"
#include "app/models/worldmap/navmesh/navmesh.h"
#include "app/views/editor/viewconfig.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/tilemapdata.h"
#include "packages/mvc/viewbase.h"
#include "script/json.h"

namespace {

constexpr const char *maps = "worldmap/tiledmap/", *obstacles = "navgrid";

// Returns the map's border, followed by the outlines of impassable areas.
std::vector<shapes::Polygon> OutlinesOf(const engine::TileMapData& map) {
    std::vector<shapes::Polygon> outlines;
    for (const engine::TileMapData::Object& object : map.Group(obstacles)->objects) {
        if (object.polygon.empty()) continue;
        shapes::Polygon outline{{object.polygon.begin(), object.polygon.end()}};
        outlines.push_back(shapes::polygon_clockwise(outline));
    }
    printInfo("polygon_union_all");
    shapes::polygon_union_all(outlines);
    const engine::Size size = map.Pixels();
    outlines.insert(outlines.begin(),
                    {{{0, 0}, {0, size.height}, {size.width, size.height}, {size.width, 0}}});
    return outlines;
}

}  // namespace

std::string NavMeshGenerator::GenerateNavMesh() {
    const std::string folder = TheEditor().m_sExportPath + "res/worldmap/navmesh/";
    int written = 0;
    for (std::string name : base::TheFiles().List(maps)) {
        if (!name.ends_with(".tmx")) continue;
        printInfo("Generate %s nav mesh", name);
        const engine::TileMapData map =
            engine::TileMapData::Read(base::TheFiles().Read(maps + name).value_or(""), maps, name);
        if (!map.Group(obstacles))
            throw script::Error(base::Format("%s%s has no object layer \"%s\"", maps, name, obstacles));
        const std::vector<shapes::Polygon> outlines = OutlinesOf(map);
        printInfo("delaunay create triangles");
        const script::Table mesh = NavMeshTable(delaunay::create(outlines));
        if (written++ == 0) base::Files::RemovePath(folder);
        for (size_t at = 0; (at = name.find("tmx", at)) != std::string::npos; at += 4)
            name.replace(at, 3, "json");
        WriteEditorFile(folder + name, script::WriteJson(mesh));
    }
    return base::Format("%d nav meshes in %s", written, folder);
}

namespace {

const ManagerClass<NavMeshGenerator> navMeshGeneratorManager{"editor.worldmap.navmeshgenerator"};

// Tools that convert the designers' files to the game's formats.
class NavMeshGenView final : public ViewBase {
    std::shared_ptr<engine::Text> result;

    void onCreate(CallArgs) override {
        const std::string folder = TheEditor().m_sConfigPath + "xlsconvert/";
        float y = 540;  // below the tabs
        const auto button = [&](const char* text, std::function<void()> run) {
            AddTextButton(*this, text, {480, y}, std::move(run));
            y -= viewconfig::TabSize.height;
        };
        const auto convert = [this](std::vector<std::string> files) {
            return [this, files = std::move(files)] {
                result->SetText("");
                Convertor().LoadConfig(files);
                Convertor().Convert();
                result->SetText("convert complete");
            };
        };
        button("generate nav mesh",
               [this] { result->SetText(GetManager<NavMeshGenerator>().GenerateNavMesh()); });
        button("convert xls template", convert({folder + "config.json"}));
        button("convert xls template(for tw)", convert({folder + "config.json", folder + "config_tw.json"}));
        result = AddLabel(*this, "", {430, y}, 660);
    }
};

const ViewClass navMeshGenView{"editor.worldmap.navmeshgenerator", {}, Make<NavMeshGenView>};

}  // namespace
