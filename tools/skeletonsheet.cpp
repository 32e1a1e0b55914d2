// Shows skeletons in motion as the game draws them, a row for each animation: skeletonsheet
// out.png skeleton.json...
#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/image.h"
#include "engine/rendertexture.h"
#include "engine/skeleton.h"
#include "engine/skeletonpose.h"

using namespace engine;

namespace {

constexpr int columns = 10;
constexpr float column = 140, edge = 4, highest = 130;

base::Rect BoxOf(const SkeletonData& data, const SkeletonData::Animation& animation) {
    base::Rect box{};
    for (int i = 0; i < columns; ++i) {
        SkeletonChanges changes(data);
        changes.Apply(animation, animation.seconds * i / (columns - 1));
        for (const Vertex& vertex : MakeMesh(data, changes, PlaceBones(data, changes)).vertices)
            box = box.Union({vertex.position.x, vertex.position.y, 0, 0});
    }
    return box;
}

// Adds a row above the existing ones and returns its height.
float AddRow(Node& sheet, const SkeletonDataPtr& data, const SkeletonData::Animation& animation,
             float bottom) {
    const base::Rect box = BoxOf(*data, animation);
    const float scale = std::min(1.f, highest / std::max(box.width, box.height));
    for (int i = 0; i < columns; ++i) {
        const auto figure = New<Skeleton>(data);
        figure->SetScale(scale);
        figure->SetPosition(column * static_cast<float>(i) + edge - box.x * scale,
                            bottom + edge - box.y * scale);
        figure->Play(animation.name);
        figure->Advance(animation.seconds * i / (columns - 1));
        sheet.AddChild(figure);
    }
    return box.height * scale + 2 * edge;
}

}  // namespace

int main(int count, char** args) {
    if (count < 3) return printInfo("usage: skeletonsheet out.png skeleton.json..."), 2;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    base::TheFiles().AddSearchPath("/", true);
    const auto sheet = New<Node>();
    float height = 0;
    for (int i = count - 1; i >= 2; --i) {
        const std::string path = std::filesystem::canonical(args[i]);
        const SkeletonDataPtr data = LoadSkeletonData(path.substr(1));
        if (!data) return 1;
        for (const auto& [name, animation] : data->animations) {
            height += AddRow(*sheet, data, animation, height);
            printInfo("%s %s", args[i], name);
        }
    }
    const base::Size size{column * columns, height};
    const auto ground = New<ColorLayer>(Color{0x54, 0x6e, 0x5a}, size);
    ground->SetAnchor({0, 0});
    sheet->AddChild(ground, -1);
    RenderTexture picture(size, 1);
    picture.Draw(*sheet);
    WritePng(picture.Read(), args[1]);
    return base::ReportedFlaws().empty() ? 0 : 1;
}
