#include "engine/texture.h"

#include "engine/gl.h"

namespace engine {
namespace {
int count = 0;
size_t bytes = 0;

// Five, six and five bits. What is lost of a colour is spread over its neighbours: no bands in a sky.
std::vector<uint16_t> Dithered(const Pixels& image) {
    constexpr int spread[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};  // of 16
    std::vector<uint16_t> mixed;
    mixed.reserve(static_cast<size_t>(image.width) * image.height);
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const uint8_t* pixel = image.At(x, y);
            auto shorten = [&, share = spread[y % 4][x % 4]](int value, int highest) { return (value * highest * 16 + share * 255) / (255 * 16); };
            mixed.push_back(static_cast<uint16_t>(shorten(pixel[0], 31) << 11 | shorten(pixel[1], 63) << 5 | shorten(pixel[2], 31)));
        }
    return mixed;
}

// Colours in the order that the renderer draws fast.
struct Ordered {
    explicit Ordered(const Pixels& image) : pixels(image.pixels) {
        if (!DrawsInSoftware()) return;
        swapped = image.pixels;
        for (size_t i = 0; i < swapped.size(); i += 4) std::swap(swapped[i], swapped[i + 2]);
    }
    unsigned Format() const { return swapped.empty() ? GL_RGBA : GL_BGRA_EXT; }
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

void Texture::UseFewerBits() {
    bytes -= Bytes();
    fewerBits_ = true;
    bytes += Bytes();
}

void Texture::Update(const Pixels& part, int x, int y) {
    if (image_) image_.Copy(part, x, y);
    if (!IsSent()) {
        dirty_ = true;
        return;
    }
    glBindTexture(GL_TEXTURE_2D, id_);
    const Ordered ordered(part);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, ordered.Format(), GL_UNSIGNED_BYTE, ordered.Data());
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

bool Texture::IsSent() const { return id_ && !dirty_ && generation_ == ContextGeneration(); }

unsigned Texture::Id() {
    NeedContext();
    if (IsSent()) return id_;
    if (!id_ || generation_ != ContextGeneration()) glGenTextures(1, &id_);
    generation_ = ContextGeneration();
    dirty_ = false;
    if (!image_ && source_) image_ = source_();
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (image_) Send();
    if (source_) image_ = {};
    return id_;
}

void Texture::Send() {
    if (!fewerBits_) {
        const Ordered ordered(image_);
        const unsigned format = ordered.Format();
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), width_, height_, 0, format, GL_UNSIGNED_BYTE, ordered.Data());
        return;
    }
    std::vector<uint16_t> mixed = Dithered(image_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 2);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, width_, height_, 0, GL_RGB, GL_UNSIGNED_SHORT_5_6_5, mixed.data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

}  // namespace engine
