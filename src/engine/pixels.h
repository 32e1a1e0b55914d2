// Pixels in memory: four bytes each (red, green, blue, alpha; colours multiplied by
// alpha), rows from the top.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct Pixels {
    int width = 0, height = 0;
    float density = 1;  // pixels for each design unit
    std::vector<uint8_t> pixels;

    Pixels() = default;
    Pixels(int width, int height)
        : width(width), height(height), pixels(static_cast<size_t>(width) * height * 4) {}
    explicit operator bool() const { return !pixels.empty(); }
    uint8_t* At(int x, int y) { return &pixels[(static_cast<size_t>(y) * width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &pixels[(static_cast<size_t>(y) * width + x) * 4]; }
    void Copy(const Pixels& from, int x, int y);  // copies `from` to this place, where it must fit
    Pixels Part(int x, int y, int width, int height) const;
    bool IsOpaque() const;
    Pixels HalfSized() const;  // half as wide and high; each pixel is the mean of about four
};

// Reads a picture by its game name. Drawings (SVG) get more pixels than units, so that they stay sharp.
// Throws with the file and the cause. May run on any thread.
Pixels ReadPixels(const std::string& name);
// Like ReadPixels, but of an SVG drawing or a PNG file it reads only the size.
Pixels MeasurePixels(const std::string& name);
// From a picture file's content, except for SVG drawings; throws with the cause.
Pixels DecodePixels(std::string content);
void WritePng(const Pixels& image, const std::string& path);

// A tile with a name on it, in place of a picture that doesn't exist.
Pixels PlaceholderPixels(const std::string& name);

}  // namespace engine
