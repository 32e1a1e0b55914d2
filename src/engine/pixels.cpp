#include "engine/pixels.h"

#include <SDL_image.h>

#include <filesystem>
#include <future>
#include <thread>

#include "base/files.h"
#include "base/format.h"
#include "engine/font.h"
#include "engine/packedsheet.h"
#include "engine/propertylist.h"
#include "engine/pvr.h"
#include "engine/skeletonatlas.h"

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

Stream StreamFrom(const std::string& content) {
    return {SDL_RWFromConstMem(content.data(), static_cast<int>(content.size())), SDL_RWclose};
}

// A stream that writes to memory, because a stream to a file reports no error when the disk is full.
Stream StreamInto(std::string& content) {
    Stream stream(SDL_AllocRW(), SDL_RWclose);
    if (!stream) throw std::bad_alloc();
    stream->hidden.unknown.data1 = &content;
    stream->write = [](SDL_RWops* self, const void* bytes, size_t size, size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)
            ->append(static_cast<const char*>(bytes), size * count);
        return count;
    };
    stream->close = [](SDL_RWops* self) { return SDL_FreeRW(self), 0; };
    return stream;
}

// The number in an attribute of the drawing's root element.
float RootAttribute(const std::string& svg, const char* attribute) {
    size_t head = svg.find("<svg"), end = svg.find('>', head);
    size_t at = svg.find(std::string(" ") + attribute + "=\"", head);
    return at < end ? std::strtof(svg.c_str() + at + std::strlen(attribute) + 3, nullptr) : 0;
}

struct File {
    explicit File(const std::string& name)
        : path(base::TheFiles().FullPath(name)), isDrawing(path.ends_with(".svg")) {
        auto read = path.empty() ? std::nullopt : base::Files::ReadPath(path);
        if (!read) throw std::runtime_error("there is no picture " + name);
        content = std::move(*read);
    }
    std::string path, content;
    bool isDrawing;
};

// A drawing's size and density.
Pixels Measure(const File& drawing) {
    const float width = RootAttribute(drawing.content, "width"),
                height = RootAttribute(drawing.content, "height");
    if (width <= 0 || height <= 0)
        throw std::runtime_error(drawing.path + ": the drawing has no width and height");
    Pixels image;
    image.density = RootAttribute(drawing.content, "data-density");  // pixels per unit of the drawing
    if (image.density <= 0) image.density = std::max(width, height) > 1024 ? 1 : 2;
    image.width = static_cast<int>(width * image.density);
    image.height = static_cast<int>(height * image.density);
    return image;
}

// Pixels for each unit of a picture that isn't a drawing.
float DensityOf(const File& picture) {
    return picture.path.substr(0, picture.path.rfind('.')).ends_with("@2x") ? 2 : 1;
}

// The size in a PNG file's header. Nothing for other files.
std::optional<Pixels> MeasurePng(const File& picture) {
    // The size follows, in big-endian numbers of four bytes.
    constexpr std::string_view start("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
    if (!picture.content.starts_with(start) || picture.content.size() < start.size() + 8) return {};
    const auto number = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = 0; i < 4; ++i)
            value = value << 8 | static_cast<uint8_t>(picture.content[start.size() + at + i]);
        return static_cast<int>(value);
    };
    Pixels image;
    image.width = number(0);
    image.height = number(4);
    image.density = DensityOf(picture);
    return image;
}

void PremultiplyAlpha(uint8_t* pixel, size_t count) {
    for (const uint8_t* end = pixel + count * 4; pixel != end; pixel += 4)
        for (int c = 0; c < 3; ++c) pixel[c] = static_cast<uint8_t>((pixel[c] * pixel[3] + 127) / 255);
}

// Whether the colours of an exported figure's sheet seem to be multiplied by alpha already, because not all
// tools say so. If they are, fully transparent pixels have no colour, and no colour is brighter than its
// alpha, except for a few that were changed when the file was compressed.
bool LooksPremultiplied(const Pixels& image) {
    constexpr int rounding = 8, few = 100;
    size_t clear = 0, bright = 0;
    for (const uint8_t *pixel = image.pixels.data(), *end = pixel + image.pixels.size(); pixel != end;
         pixel += 4) {
        const bool isBright = std::max({pixel[0], pixel[1], pixel[2]}) > pixel[3] + rounding;
        if (pixel[3] == 0 && isBright) return false;
        if (pixel[3] == 0 || pixel[3] == 255) continue;
        ++clear;
        bright += isBright;
    }
    return bright * few <= clear;
}

bool IsPremultiplied(const std::string& path, const Pixels& image) {
    std::filesystem::path beside = path;
    try {
        if (const auto list = base::Files::ReadPath(beside.replace_extension(".plist")))
            return std::string_view(
                       EntryOf(EntryOf(PropertyList(*list).Root(), "metadata"), "premultiplyAlpha").name()) ==
                   "true";
        const auto list = base::Files::ReadPath(beside.replace_filename("skeleton.atlas"));
        if (!list) return false;
        for (const SkeletonAtlas::Sheet& sheet : SkeletonAtlas(*list).sheets)
            if (path.ends_with("/" + sheet.name) && sheet.isPremultiplied) return *sheet.isPremultiplied;
    } catch (const std::exception&) {  // logged when the figure or the sheet is loaded
    }
    return LooksPremultiplied(image);
}

void CopyRows(SDL_Surface& from, Pixels& image, int first, int rows) {
    const Surface converted(from.format->format == SDL_PIXELFORMAT_RGBA32
                                ? nullptr
                                : SDL_ConvertSurfaceFormat(&from, SDL_PIXELFORMAT_RGBA32, 0),
                            SDL_FreeSurface);
    const SDL_Surface& surface = converted ? *converted : from;
    for (int y = 0; y < std::min(rows, surface.h); ++y)
        std::memcpy(image.At(0, first + y),
                    static_cast<const uint8_t*>(surface.pixels) + static_cast<size_t>(y) * surface.pitch,
                    static_cast<size_t>(std::min(image.width, surface.w)) * 4);
}

// Renders some rows of a drawing, by making them a drawing of their own.
void DrawRows(const File& drawing, Pixels& image, int first, int rows) {
    std::string content = drawing.content;
    if (rows < image.height) {
        const size_t head = content.find("<svg"), end = content.find('>', head),
                     box = content.find(" viewBox=\"", head);
        const float width = RootAttribute(content, "width"), height = RootAttribute(content, "height");
        float x = 0, y = 0, wide = width, high = height;
        if (box < end) std::sscanf(content.c_str() + box, " viewBox=\"%f %f %f %f", &x, &y, &wide, &high);
        const float share = static_cast<float>(rows) / static_cast<float>(image.height);
        y += high * static_cast<float>(first) / static_cast<float>(image.height);
        content.replace(
            head, end - head,
            base::Format(
                "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%.4f\" height=\"%.4f\" viewBox=\"%.4f %.4f %.4f %.4f\"",
                width, height * share, x, y, wide, high * share));
    }
    const Surface surface(IMG_LoadSizedSVG_RW(StreamFrom(content).get(), image.width, rows), SDL_FreeSurface);
    if (!surface)
        throw std::runtime_error(base::Format("%s can't be read: %s", drawing.path, SDL_GetError()));
    CopyRows(*surface, image, first, rows);
    PremultiplyAlpha(image.At(0, first), static_cast<size_t>(image.width) * rows);
}

// Several threads render a strip each of a large drawing, because the player waits for it.
Pixels Draw(const File& drawing) {
    constexpr int large = 512 * 512, most = 4;
    const Pixels measures = Measure(drawing);
    Pixels image(measures.width, measures.height);
    image.density = measures.density;
    const int strips = image.width * image.height < large
                           ? 1
                           : std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, most);
    const auto draw = [&](int strip) {
        const int first = image.height * strip / strips;
        DrawRows(drawing, image, first, image.height * (strip + 1) / strips - first);
    };
    std::vector<std::future<void>> others;
    for (int strip = 1; strip < strips; ++strip)
        others.push_back(std::async(std::launch::async, draw, strip));
    draw(0);
    for (auto& other : others) other.get();
    return image;
}

// Reads the content of any picture file but an SVG drawing. `path` is empty for a picture that
// isn't a file of its own.
Pixels DecodePicture(std::string content, const std::string& path) {
    if (IsPvr(content)) return ReadPvr(std::move(content));
    const Surface surface(IMG_Load_RW(StreamFrom(content).get(), 0), SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    Pixels image(surface->w, surface->h);
    CopyRows(*surface, image, 0, image.height);
    if (path.empty() || !IsPremultiplied(path, image))
        PremultiplyAlpha(image.pixels.data(), image.pixels.size() / 4);
    return image;
}

}  // namespace

void Pixels::Copy(const Pixels& from, int x, int y) {
    for (int row = 0; row < from.height; ++row)
        std::memcpy(At(x, y + row), from.At(0, row), static_cast<size_t>(from.width) * 4);
}

Pixels Pixels::Part(int x, int y, int width, int height) const {
    Pixels part(width, height);
    part.density = density;
    for (int row = 0; row < height; ++row)
        std::memcpy(part.At(0, row), At(x, y + row), static_cast<size_t>(width) * 4);
    return part;
}

bool Pixels::IsOpaque() const {
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        if (pixels[alpha] != 255) return false;
    return true;
}

Pixels Pixels::HalfSized() const {
    Pixels half((width + 1) / 2, (height + 1) / 2);
    half.density = density / 2;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            int left = x * width / half.width, right = std::max(left + 1, (x + 1) * width / half.width);
            int top = y * height / half.height, bottom = std::max(top + 1, (y + 1) * height / half.height);
            int sum[4] = {}, count = (right - left) * (bottom - top);
            for (int row = top; row < bottom; ++row)
                for (int column = left; column < right; ++column)
                    for (int c = 0; c < 4; ++c) sum[c] += At(column, row)[c];
            for (int c = 0; c < 4; ++c) half.At(x, y)[c] = static_cast<uint8_t>((sum[c] + count / 2) / count);
        }
    return half;
}

Pixels MeasurePixels(const std::string& name) {
    if (IsPackedName(name)) return ReadPacked(name);
    const File file(name);
    if (file.isDrawing) return Measure(file);
    const std::optional<Pixels> image = MeasurePng(file);
    return image ? *image : ReadPixels(name);
}

Pixels ReadPixels(const std::string& name) {
    if (IsPackedName(name)) return ReadPacked(name);
    File file(name);
    if (file.isDrawing) return Draw(file);
    try {
        Pixels image = DecodePicture(std::move(file.content), file.path);
        image.density = DensityOf(file);
        return image;
    } catch (const std::exception& error) {
        throw std::runtime_error(base::Format("%s can't be read: %s", file.path, error.what()));
    }
}

Pixels DecodePixels(std::string content) { return DecodePicture(std::move(content), {}); }

void WritePng(const Pixels& image, const std::string& path) {
    Pixels plain = image;
    for (size_t i = 0; i < plain.pixels.size(); i += 4)
        if (uint8_t alpha = plain.pixels[i + 3]; alpha != 0)
            for (size_t c = 0; c < 3; ++c)
                plain.pixels[i + c] = static_cast<uint8_t>(std::min(255, plain.pixels[i + c] * 255 / alpha));
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(plain.pixels.data(), plain.width, plain.height, 32,
                                                       plain.width * 4, SDL_PIXELFORMAT_RGBA32),
                    SDL_FreeSurface);
    std::string content;
    if (!surface || IMG_SavePNG_RW(surface.get(), StreamInto(content).get(), 0) != 0)
        throw std::runtime_error(base::Format("%s can't be written: %s", path, SDL_GetError()));
    if (const std::error_code error = base::Files::TryWrite(path, content))
        throw std::runtime_error(base::Format("%s can't be written: %s", path, error.message()));
}

Pixels PlaceholderPixels(const std::string& name) {
    // Two colours that depend on the name, so that different missing pictures look different.
    size_t hash = std::hash<std::string>()(name);
    Pixels image(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            bool edge = x < 2 || y < 2 || x > 61 || y > 61, light = (x / 16 + y / 16) % 2;
            uint8_t* pixel = image.At(x, y);
            for (int c = 0; c < 3; ++c)
                pixel[c] = edge ? 220 : static_cast<uint8_t>((hash >> (8 * c)) % 90 + (light ? 70 : 40));
            pixel[3] = 255;
        }
    // Writes the picture's name on it, without folder and ending, as much as fits.
    size_t slash = name.find_last_of('/'), start = slash == std::string::npos ? 0 : slash + 1;
    constexpr size_t most = 60;
    std::string label = name.substr(start, std::min(most, name.find_last_of('.') - start));
    for (size_t at = 7; at < label.size(); at += 8) label.insert(at, "\n");
    Pixels text = label.empty() ? Pixels() : TextPixels(label, 11, 60);
    for (int y = 0; y < std::min(text.height, 60); ++y)
        for (int x = 0; x < std::min(text.width, 60); ++x)
            for (int c = 0; c < 3; ++c) {
                uint8_t& under = image.At(x + 2 + (60 - std::min(text.width, 60)) / 2,
                                          y + 2 + (60 - std::min(text.height, 60)) / 2)[c];
                under = static_cast<uint8_t>(under + (255 - under) * text.At(x, y)[3] / 255);
            }
    return image;
}

}  // namespace engine
