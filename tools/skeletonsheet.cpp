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
    SDL_Surface* parts;
    std::vector<SkeletonMesh> meshes;
    base::Rect box{};  // holds everything that is shown
    float scale = 1;
    int Height() const { return int(box.height * scale) + 8; }
};

void AddRows(const std::string& file, std::vector<Row>& rows) {
    SkeletonData data = SkeletonData::Read(base::Files::ReadPath(file).value_or(""), file);
    base::Files files;
    files.AddSearchPath(std::filesystem::absolute(file).parent_path(), true);
    SDL_Surface* parts = IMG_Load(files.FullPath("skeleton.png").c_str());
    if (!parts) throw std::runtime_error(file + ": " + IMG_GetError());
    for (const auto& [name, animation] : data.animations) {
        Row row{parts, {}};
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
        SDL_Texture* texture = SDL_CreateTextureFromSurface(renderer, row.parts);
        for (int i = 0; i < columns; ++i) {
            std::vector<SDL_Vertex> vertices;
            for (const Vertex& v : row.meshes[i].vertices)
                vertices.push_back(
                    {{float(i) * 140 + 4 + (v.position.x - row.box.x) * row.scale, bottom - 4 - (v.position.y - row.box.y) * row.scale},
                     {v.color.r, v.color.g, v.color.b, v.color.a},
                     {v.uv.x, v.uv.y}});
            std::vector<int> indices(row.meshes[i].indices.begin(), row.meshes[i].indices.end());
            SDL_RenderGeometry(renderer, texture, vertices.data(), int(vertices.size()), indices.data(), int(indices.size()));
        }
        SDL_RenderFlush(renderer);
        SDL_DestroyTexture(texture);
    }
    bool saved = IMG_SavePNG(sheet, args[1]) == 0;
    for (size_t i = 0; i < rows.size(); ++i)
        if (i + 1 == rows.size() || rows[i + 1].parts != rows[i].parts) SDL_FreeSurface(rows[i].parts);
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(sheet);
    return !saved;
}
