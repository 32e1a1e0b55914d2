// Shows skeletons in motion, a row for each animation: skeletonsheet out.png skeleton.json...
#include <SDL_image.h>

#include <cstdio>
#include <filesystem>

#include "base/files.h"
#include "engine/skeletonpose.h"

using namespace engine;

namespace {

constexpr int columns = 10;

struct Row {
    std::vector<std::shared_ptr<SDL_Surface>> sheets;
    std::vector<SkeletonMesh> meshes;
    base::Rect box{};  // holds everything that is shown
    float scale = 1;
    int Height() const { return int(box.height * scale) + 8; }
};

void AddRows(const std::string& file, std::vector<Row>& rows) {
    const SkeletonData data = SkeletonData::ReadPath(file, file);
    if (!data.unread.empty()) std::printf("%s is shown without: %s\n", file.c_str(), data.unread.c_str());
    base::Files files;
    files.AddSearchPath(std::filesystem::absolute(file).parent_path(), true);
    std::vector<std::shared_ptr<SDL_Surface>> sheets;
    for (const std::string& sheet : data.sheets) {
        const std::string picture = files.FullPath(std::filesystem::path(sheet).filename());
        sheets.emplace_back(IMG_Load(picture.c_str()), SDL_FreeSurface);
        if (!sheets.back()) throw std::runtime_error(sheet + ": " + IMG_GetError());
    }
    for (const auto& [name, animation] : data.animations) {
        Row row{sheets, {}};
        for (int i = 0; i < columns; ++i) {
            SkeletonChanges changes(data);
            changes.Apply(animation, animation.seconds * i / (columns - 1));
            row.meshes.push_back(MakeMesh(data, changes, PlaceBones(data, changes)));
            for (const Vertex& vertex : row.meshes.back().vertices) row.box = row.box.Union({vertex.position.x, vertex.position.y, 0, 0});
        }
        row.scale = std::min(1.f, 130 / std::max(row.box.width, row.box.height));
        rows.push_back(std::move(row));
        std::printf("%s %s\n", file.c_str(), name.c_str());
    }
}

}  // namespace

int main(int count, char** args) {
    if (count < 3) return std::fprintf(stderr, "usage: skeletonsheet out.png skeleton.json...\n"), 2;
    std::vector<Row> rows;
    for (int i = 2; i < count; ++i) AddRows(args[i], rows);
    int height = 0;
    for (const Row& row : rows) height += row.Height();
    SDL_Surface* sheet = SDL_CreateRGBSurfaceWithFormat(0, columns * 140, height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(sheet);
    SDL_SetRenderDrawColor(renderer, 0x54, 0x6e, 0x5a, 255);
    SDL_RenderClear(renderer);
    float bottom = 0;
    for (const Row& row : rows) {
        bottom += float(row.Height());
        std::vector<SDL_Texture*> textures;
        for (const auto& parts : row.sheets) textures.push_back(SDL_CreateTextureFromSurface(renderer, parts.get()));
        for (int i = 0; i < columns; ++i) {
            std::vector<SDL_Vertex> vertices;
            for (const Vertex& v : row.meshes[i].vertices)
                vertices.push_back(
                    {{float(i) * 140 + 4 + (v.position.x - row.box.x) * row.scale, bottom - 4 - (v.position.y - row.box.y) * row.scale},
                     {v.color.r, v.color.g, v.color.b, v.color.a},
                     {v.uv.x, v.uv.y}});
            for (const SkeletonMesh::Run& run : row.meshes[i].runs) {
                const auto first = row.meshes[i].indices.begin() + int(run.fromIndex);
                const std::vector<int> indices(first, first + int(run.indices));
                SDL_SetTextureBlendMode(textures[run.sheet], run.blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
                SDL_RenderGeometry(renderer, textures[run.sheet], vertices.data() + run.from, int(run.vertices), indices.data(), int(indices.size()));
            }
        }
        SDL_RenderFlush(renderer);
        for (SDL_Texture* texture : textures) SDL_DestroyTexture(texture);
    }
    bool saved = IMG_SavePNG(sheet, args[1]) == 0;
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(sheet);
    return !saved;
}
