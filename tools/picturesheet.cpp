// Shows pictures side by side with their names: picturesheet out.png FILE-OR-FOLDER...
#include <SDL_image.h>
#include <SDL_ttf.h>

#include <cstdio>
#include <filesystem>
#include <set>

namespace fs = std::filesystem;

namespace {

constexpr int cell = 128, picture = 96, columns = 10, textHeight = 18;

SDL_Surface* Load(const std::string& path) {
    if (!path.ends_with(".svg")) return IMG_Load(path.c_str());
    SDL_Surface* plain = IMG_Load(path.c_str());  // only for its proportions
    if (!plain) return nullptr;
    int width = plain->w, height = plain->h;
    SDL_FreeSurface(plain);
    double scale = std::min(1., std::min(double(picture) / width, double(picture) / height));
    SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
    SDL_Surface* sized = IMG_LoadSizedSVG_RW(file, int(width * scale), int(height * scale));
    SDL_RWclose(file);
    return sized;
}

}  // namespace

int main(int count, char** args) {
    std::set<std::string> files;
    for (int i = 2; i < count; ++i) {
        if (!fs::is_directory(args[i]))
            files.insert(args[i]);
        else
            for (const auto& entry : fs::recursive_directory_iterator(args[i]))
                if (entry.path().extension() == ".svg" || entry.path().extension() == ".png")
                    files.insert(entry.path());
    }
    if (files.empty()) return std::fprintf(stderr, "usage: picturesheet out.png FILE-OR-FOLDER...\n"), 2;
    TTF_Init();
    TTF_Font* font = TTF_OpenFont("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 12);
    int rows = (int(files.size()) + columns - 1) / columns;
    SDL_Surface* sheet = SDL_CreateRGBSurfaceWithFormat(0, columns * cell, rows * (cell + textHeight), 32,
                                                        SDL_PIXELFORMAT_RGBA32);
    // Differs from the colours of panels and icons.
    SDL_FillRect(sheet, nullptr, SDL_MapRGB(sheet->format, 0x54, 0x6e, 0x5a));
    int index = 0, failed = 0;
    for (const std::string& path : files) {
        int x = index % columns * cell, y = index / columns * (cell + textHeight);
        ++index;
        if (SDL_Surface* shown = Load(path)) {
            double scale = std::min(1., std::min(double(picture) / shown->w, double(picture) / shown->h));
            int width = int(shown->w * scale), height = int(shown->h * scale);
            SDL_Rect place{x + (cell - width) / 2, y + (cell - height) / 2, width, height};
            SDL_BlitScaled(shown, nullptr, sheet, &place);
            SDL_FreeSurface(shown);
        } else {
            std::fprintf(stderr, "%s: %s\n", path.c_str(), IMG_GetError());
            ++failed;
        }
        std::string name =
            fs::path(path).parent_path().filename().string() + "/" + fs::path(path).stem().string();
        if (SDL_Surface* text =
                font ? TTF_RenderUTF8_Blended(font, name.c_str(), {255, 255, 255, 255}) : nullptr) {
            SDL_Rect place{x + std::max(0, (cell - text->w) / 2), y + cell - 4, 0, 0};
            SDL_BlitSurface(text, nullptr, sheet, &place);
            SDL_FreeSurface(text);
        }
    }
    bool saved = IMG_SavePNG(sheet, args[1]) == 0;
    SDL_FreeSurface(sheet);
    if (font) TTF_CloseFont(font);
    TTF_Quit();
    return !saved || failed > 0;
}
