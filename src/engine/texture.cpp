#include "engine/texture.h"

#include "base/log.h"
#include "engine/gl.h"

namespace engine {
namespace {
int count = 0;
size_t bytes = 0;

// A table that converts colour values to five or six bits, for each of 16 dithering steps. `highest` is the
// highest value in these bits.
template <int highest>
const auto& DitheringTable() {
    static const auto table = [] {
        std::array<std::array<uint8_t, 256>, 16> all{};
        for (int share = 0; share < 16; ++share)
            for (int value = 0; value < 256; ++value)
                all[static_cast<size_t>(share)][static_cast<size_t>(value)] =
                    static_cast<uint8_t>((value * highest * 16 + share * 255) / (255 * 16));
        return all;
    }();
    return table;
}

// Reduces colours to five, six and five bits. Dithering avoids bands of colour in a sky.
std::vector<uint16_t> DitherPixels(const Pixels& image) {
    // Dithering steps.
    constexpr size_t spread[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    const auto &five = DitheringTable<31>(), &six = DitheringTable<63>();
    std::vector<uint16_t> mixed(static_cast<size_t>(image.width) * image.height);
    const uint8_t* pixel = image.pixels.data();
    auto to = mixed.begin();
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x, pixel += 4) {
            const size_t share = spread[y % 4][x % 4];
            *to++ = static_cast<uint16_t>(five[share][pixel[0]] << 11 | six[share][pixel[1]] << 5 |
                                          five[share][pixel[2]]);
        }
    return mixed;
}

// Pixels in the colour order that the renderer draws fast.
struct GpuPixels {
    explicit GpuPixels(const Pixels& image) : pixels(image.pixels) {
        if (!DrawsInSoftware()) return;
        swapped = image.pixels;
        for (size_t i = 0; i < swapped.size(); i += 4) std::swap(swapped[i], swapped[i + 2]);
    }
    static unsigned Format() { return DrawsInSoftware() ? GL_BGRA_EXT : GL_RGBA; }
    const uint8_t* Data() const { return swapped.empty() ? pixels.data() : swapped.data(); }

    const std::vector<uint8_t>& pixels;
    std::vector<uint8_t> swapped;
};

}  // namespace

Texture::Texture(Pixels image, std::function<Pixels()> source)
    : width_(image.width), height_(image.height), image_(std::move(image)), source_(std::move(source)) {
    ++count;
    bytes += Bytes();
}

Texture::~Texture() {
    --count;
    bytes -= Bytes();
    if (id_ && generation_ == ContextGeneration()) glDeleteTextures(1, &id_);
}

int Texture::Count() { return count; }
size_t Texture::ByteCount() { return bytes; }

size_t Texture::Bytes() const { return size_t{fewerBits_ ? 2u : 4u} * width_ * height_; }

void Texture::ReduceColorDepth() {
    bytes -= Bytes();
    fewerBits_ = true;
    bytes += Bytes();
}

void Texture::Update(const Pixels& part, int x, int y) {
    if (image_) image_.Copy(part, x, y);
    if (!IsUploaded()) {
        dirty_ = true;
        return;
    }
    glBindTexture(GL_TEXTURE_2D, id_);
    const GpuPixels ordered(part);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GpuPixels::Format(), GL_UNSIGNED_BYTE,
                    ordered.Data());
}

void Texture::Copy(Texture& other, const Box& part, int x, int y) {
    const unsigned from = other.Id(), to = Id();
    int former = 0;
    unsigned frame = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, from, 0);
    glBindTexture(GL_TEXTURE_2D, to);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.x, part.y, part.width, part.height);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(former));
    glDeleteFramebuffers(1, &frame);
}

bool Texture::IsUploaded() const { return id_ && !dirty_ && generation_ == ContextGeneration(); }

unsigned Texture::Id() {
    EnsureContext();
    if (IsUploaded()) return id_;
    if (!id_ || generation_ != ContextGeneration()) glGenTextures(1, &id_);
    generation_ = ContextGeneration();
    dirty_ = false;
    if (!image_ && source_) image_ = PixelsFrom(source_);
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    Upload();
    if (source_) image_ = {};
    return id_;
}

void Texture::Upload() {
    if (!image_) {  // Update fills it later
        const unsigned format = GpuPixels::Format();
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), width_, height_, 0, format, GL_UNSIGNED_BYTE,
                     nullptr);
        return;
    }
    if (!fewerBits_) {
        const GpuPixels ordered(image_);
        const unsigned format = GpuPixels::Format();
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), width_, height_, 0, format, GL_UNSIGNED_BYTE,
                     ordered.Data());
        return;
    }
    std::vector<uint16_t> mixed = DitherPixels(image_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 2);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, width_, height_, 0, GL_RGB, GL_UNSIGNED_SHORT_5_6_5, mixed.data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

Pixels PixelsFrom(const std::function<Pixels()>& source) try {
    return source();
} catch (const std::exception& error) {
    printFlaw("%s", error.what());
    return {};
}

}  // namespace engine
